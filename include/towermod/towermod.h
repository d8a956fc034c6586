/* TOWERMOD: a refinery fractionation tower as a unit operation of a steady-state flowsheet simulator.
 *
 * The host loads the library and calls these routines on one thread, one block at a time. Arguments are passed by
 * reference. Integers and reals are 8-byte words, and vectors are 1-based in all descriptions. Texts have four
 * characters per word, logical words are -1 (true) or 0 (false). A value at or above the host's missing marker is
 * missing.
 *
 * These arguments describe a block, under the same names in every routine:
 *   block, block_id    its handle in the host's pool, and its id of two words
 *   status             its status vector, of which the library uses the words
 *                         1, 2  the diagnostic levels of simulation and properties
 *                         3     an option that it passes to the host's check of heating curves
 *                         5     the block status, see below
 *                         6     whether the stored solution may start the next run: 1 no, 2 yes; the host first
 *                               sets 1
 *                         15    the free-water option: 0 off, 1 on; the input check refuses 2, dirty water
 *                         16    a word that it clears, and passes to the host at its exit and in the report
 *                         18    the block's print level for the Newton solve; if missing, the host's level
 *                         26    a logical: the equation-oriented model is missing
 *   property_options   its property option set, six words
 *   ints, reals        its input and stored results, laid out by the host (src/block/words/ names the words)
 *   locations          word k is the start of work array k in the host's integer or real work area
 *                      (src/block/work_arrays.h and model_arrays.h)
 *   inlets, outlets    the counts of all its streams; the lists contain their references, first those of material
 *                      streams, last the `heat_inlets` and `heat_outlets`
 *   options            its report options (src/block/report_options.h)
 *   results            space for the size vector that the host's costing reads
 * Arguments that are named by their position belong to the host: the library passes them on or ignores them.
 * src/host/ declares what the host must provide. The headers named here are installed next to this one, without
 * the "src/". No routine may be called while another one is running, except from KU_USER3RT. Work areas needn't
 * survive between calls, except for the equation-oriented model.
 *
 * A message has one of five severities: 0 terminal, 1 the block is bypassed or has failed, 2 an error, mostly in
 * the input, 3 warning (a value was ignored, assumed, adjusted or reset), 4 information. Only the block status
 * shows how a run has ended.
 *
 * The block status is 0 for a converged block. Those with * are warnings, the others errors:
 *   -1*  no feed                                    -16* vapour denser than liquid: no sizing or rating
 *   -2   bad input, or no start                     -17* a tray rating is outside the range of its correlation
 *   -3   not converged                              -18  a tray sizing hasn't converged
 *   -4   the column dries up                        -19  no space for the Newton solve's factors
 *   -5   the specifications can't be met            -20  the Newton solve's Jacobian is singular
 *   -6   diverged                                   -21  the equation-oriented model has failed
 *   -7   the distillate's vapour share isn't found  -22* the equation-oriented model has caused warnings
 *   -8   a manipulated variable is at its bound     -23* targeting has approximated its key components
 *   -9   a manipulated variable is out of bounds    -24* targeting is skipped
 *   -10  the component balance isn't closed         -25  the subcooled reflux is above its bubble point
 *   -11  sizing or rating has failed                -26* an efficiency of a packing is ignored
 *   -12  sizing or rating of trays has failed       -27  a stage has a negative flow
 *   -13  the pressure update hasn't converged       -99    no time is left
 *   -14  a property specification has failed        -9998  the run was interrupted
 *   -15  the feeds have only one component          -9999  the block is running
 * The library itself never sets -12 and -22, nor the equation-oriented errors -1001 to -1099. -21 also follows a
 * calculation with thermal efficiencies that leaves out a design specification.
 *
 * No exception leaves a routine. A call that runs out of memory ends with message 9999; a check or a run then has
 * the block status -2.
 */
#ifndef TOWERMOD_TOWERMOD_H
#define TOWERMOD_TOWERMOD_H

#include <stddef.h>
#include <stdint.h>

#if defined(_WIN32) && defined(TOWERMOD_IS_LIBRARY)
#define TOWERMOD_API __declspec(dllexport)
#elif defined(_WIN32)
#define TOWERMOD_API __declspec(dllimport)
#else
#define TOWERMOD_API __attribute__((visibility("default")))
#endif

#ifdef __cplusplus
extern "C" {
#endif

/* Checks a block's input when the host reads it. Errors are reported only as numbered messages: the block status
 * doesn't change. The host must not run a block that has caused a message of severity 2 or less, because such a
 * run may still end as converged. Unless an error of severity 1 or message 82 comes first, it also completes the
 * input with the defaults and lists that the runs need.
 *
 * Word 49 of HDB_ERRTWO selects the pass: with 1, the input is checked and errors are reported. With any other
 * value, or if word 27 of `ints` is 0, it is only completed; new input needs one full check first. Dirty water is
 * refused in every pass. The check changes the input: before each further check, the host must enter all input
 * again. */
TOWERMOD_API void TOWR_ZUDL14(int64_t* block, int64_t* block_word, int64_t* status, int64_t* block_count,
                              int64_t* block_id, int64_t* report_word6, int64_t* property_options,
                              int64_t* report_word8, int64_t* locations, int64_t* int_length, int64_t* ints,
                              int64_t* real_length, double* reals, int64_t* inlets, int64_t* inlet_list,
                              int64_t* outlets, int64_t* outlet_list, int64_t* heat_inlets, int64_t* heat_outlets);

/* Runs a block that has passed the input check. The result is in word 5 of `status`: 0 converged, negative an
 * error or a warning (see above), which the run also reports through TOWR_EUDL14. After 0 or a warning except -1,
 * the products are in the outlet streams; after an error, don't use them. The call is
 *   - a report pass if word 1 of HDB_RPTGLB isn't 0: it writes the report and, if word 12 isn't 0 either, the
 *     summary records. It can change the status to -23 or -24. It copies no solution of the model back: request
 *     1538 first;
 *   - an equation-oriented request if word 1530 of `ints` isn't 0. The words after it, if not 0, request
 *       1531 the configuration, which stores the numbers of variables, equations and nonzeros in 1520 to 1522,
 *            even if the work arrays are too small: then word 26 of `status` becomes true, and a message of
 *            severity 0 follows
 *       1532 the build: names, fixed variables, pattern; 1539 and 1535 do the same, but after 1535 the next
 *            configuration finds the phases of the feeds again
 *       1533 a sequential solve, which ignores thermal efficiencies and the requests 1534, 1536 and 1537. It does
 *            nothing for a tower that TOWRUTL_CHK_INP refuses. The next start values come from its solution,
 *            except the flows of varied feeds and of steam ratios, which come from the streams. Without 1538 in
 *            the same call, no stream changes: before a report or a calculation of the results only, request both
 *            in one call, or run the block
 *       1534 start values from the stored solution, with configuration and build; the fixed variables come from
 *            this solution too, so the last solve must have converged. After changed feeds, run the block or
 *            request 1533 first
 *       1536 the residuals, or else 1537 the Jacobian
 *       1538 the copy-back of the variables as the block's solution; a request for residuals overrides it. It
 *            overwrites the targets of design specifications in `reals`. Unless the solution is refused (status
 *            -10, -21 or -27), it sets a varied feed's stream to the flow that the model has used. Other
 *            quantities that the simultaneous solve has changed return to their input values in the next run.
 *            Between 1533 and the next 1534, 1538 alone copies back the variables of an earlier solution
 *     The model is in the work arrays. If there is no model for a request, word 26 of `status` becomes true; the
 *     host clears it. Check it first: after 1536 to 1538, status 0 only means that they were calculated, and
 *     requests that prepare the model keep the status. A host that alternates between towers must restore the
 *     variables before 1536 to 1538, and for 1537 also the other work arrays, or request 1539 with it.
 *     After an input check or a calculation with thermal efficiencies, the next request finds out whether the
 *     model still suits the input. If not, 1532, 1535 and 1539 build a new model, and 1536 to 1538 fail as without
 *     a model until the next configuration or build. The new model needs new start values: run the block, then
 *     request 1534. After a calculation with thermal efficiencies, 1537 always needs a new build, and so do 1536
 *     and 1538 if KNFBLK_INQ_DEPCMP1 or KNFBLK_INQ_KEYCOMPS excludes components;
 *   - otherwise a calculation. If word 33 of HDB_GLOBAL is 2, it only calculates the results of the stored
 *     solution, without new hydraulics. If the word is 0, nothing is calculated. With 0 or 2, requests are
 *     ignored. The size vector for the host's costing needs a nonzero word 34.
 * If KU_GETEOO returns the equation-oriented option 1 in a converged calculation, the next call that is neither a
 * request nor a report pass goes to the host's KU_USER3RT instead, whatever word 33 and the input are. */
TOWERMOD_API void TOWR_UDL14I(int64_t* block, int64_t* block_word, int64_t* status, int64_t* block_count,
                              int64_t* block_id, int64_t* report_word6, int64_t* property_options,
                              int64_t* report_word8, int64_t* locations, int64_t* int_length, int64_t* ints,
                              int64_t* real_length, double* reals, int64_t* inlets, int64_t* inlet_list,
                              int64_t* outlets, int64_t* outlet_list, int64_t* heat_inlets, int64_t* heat_outlets,
                              int64_t* report_word20, int64_t* options, int64_t* results_length, double* results);

/* The block driver that TOWR_UDL14I calls, with the block's four work areas. It reads the requests from KU_STEXTR,
 * where TOWR_UDL14I has stored them, and never passes a block to KU_USER3RT. Contrary to their names, `srwork` (at
 * the offset in word 2 of HDB_STWKWK) contains the integers of the stream work area, and `siwork` (at the offset
 * in word 1) its reals. */
TOWERMOD_API void TOWR_UD14II(int64_t* block, int64_t* block_word, int64_t* status, int64_t* block_count,
                              int64_t* block_id, int64_t* report_word6, int64_t* property_options,
                              int64_t* report_word8, int64_t* locations, int64_t* int_length, int64_t* ints,
                              int64_t* real_length, double* reals, int64_t* inlets, int64_t* inlet_list,
                              int64_t* outlets, int64_t* outlet_list, int64_t* heat_inlets, int64_t* heat_outlets,
                              int64_t* report_word20, int64_t* options, int64_t* results_length, double* results,
                              int64_t* iwork, double* rwork, int64_t* srwork, double* siwork);

/* Calls the host's HTC_HCVINT for each heating or cooling curve that a block's input requests, if the block status
 * is 0, -8, -9, -23, -24 or -9995 to -9998. A report pass does this by itself. `stage_options` has six words for
 * each stage, `components` is the number of the column's components, `water_on_stages` is a logical; the last two
 * words are passed on. `status` doesn't change, even if the call runs out of memory. */
TOWERMOD_API void TOWR_UDL14H(int64_t* inlets, int64_t* inlet_list, int64_t* outlets, int64_t* outlet_list,
                              int64_t* int_length, int64_t* ints, int64_t* real_length, double* reals,
                              int64_t* unused9, int64_t* stage_options, int64_t* unused11, int64_t* block_id,
                              int64_t* unused13, int64_t* status, int64_t* components, int64_t* heat_inlets,
                              int64_t* heat_outlets, int64_t* unused18, int64_t* locations,
                              int64_t* water_on_stages, int64_t* word21, int64_t* word22);

/* Turns a block status (the word, not the vector) into the host's status message: through KU_EOERR for -1001 to
 * -1099, otherwise through KU_STAT01. The other three arguments are passed to these routines. */
TOWERMOD_API void TOWR_EUDL14(int64_t* status, int64_t* out1, int64_t* out2, int64_t* flag);

/* Looks for three kinds of input that the equation-oriented model doesn't support. `result`: 0 none; -1 and -2
 * second-liquid stages in the main column or in a stripper; -3 pressures that depend on a packing or a user's tray
 * rating. A negative result comes with a message, and sets word 26 of the block's status vector. The configuration
 * refuses some other towers. */
TOWERMOD_API void TOWRUTL_CHK_INP(int64_t* block, int64_t* result);

/* Returns the name of the equation-oriented variable for a result, or blanks if there is none. The result is given
 * by two keywords of three words ("PROFILE", "TEMP") and by ids of two words (stage, component, stripper and so
 * on). `name_form`: 0 no name, 1 "B1.BLK.TR_5_V_TEMP" with the ids of streams, 2 and 3 "B1.TR_5_V_TEMP". Set
 * `sign` to 1 and `of_utility` to 0 before the call. `sign` becomes -1 if the variable is removed heat, except for
 * a stripper's "LR-DUTY". `of_utility` becomes -1 for the results of utilities, which the host names itself.
 * `name` and `block_id` are characters; their lengths come last, by value. The model may lack a variable of this
 * name: search its names. */
TOWERMOD_API void TOWR_TOWERMOD_SETEON(int64_t* name_form, int64_t* block, int64_t* form, int64_t* variable,
                                       int64_t* unused5, int64_t* id1, int64_t* id2, int64_t* id3,
                                       int64_t* unused9, int64_t* unused10, char* name, char* block_id,
                                       double* sign, int64_t* utility_option, int64_t* of_utility,
                                       size_t name_length, size_t block_id_length);

/* Returns the positions of six words in `ints`: 120 (the strippers' heat inlets), 1520 (the model's size),
 * 1530 (its requests), 837 (the column's components), 182 (the qualifiers of design specifications), 361 (the
 * number of components). `list` must have space for `count` words, and for at least six; the words after the
 * sixth become 0. */
TOWERMOD_API void TOWR_CRDLOC(int64_t* count, int64_t* list);

/* Does nothing; the host expects it of every model. */
TOWERMOD_API void TOWR_TOWRSP(void);

/* Return the variables of an inlet (SIN) or outlet (SOUT) in the built equation-oriented model, as the numbers of
 * the first and the last one. A material stream has its mole flow, temperature, pressure, enthalpy, molar volume
 * and the mole fractions of the column's components (the list of word 837), in this order. A heat stream has only
 * its duty, so both numbers are the same. Ports count from 1, heat ports last. Both numbers become 0 for a port
 * that the block lacks or that has no variables, such as a heat inlet whose pumparound is fixed without it.
 * Assumed: the host uses the second number as the last variable. A host that needs a count must use
 * last - first + 1. */
TOWERMOD_API void TOWRUTL_SIN_VLOC(int64_t* block, int64_t* port, int64_t* first, int64_t* last);
TOWERMOD_API void TOWRUTL_SOUT_VLOC(int64_t* block, int64_t* port, int64_t* first, int64_t* last);

/* `kind` identifies a duty that a heating or cooling utility supplies: 1 the heater of `stage`, 2 the pumparound
 * and 3 the stripper's reboiler of `id` (two words), 4 the condenser, 5 the reboiler.
 *
 * TOWRUTL_UTL_OFFSETS returns the two offsets of the duty's variables; `mode` 6 selects another first offset. Both
 * stay unchanged if the block lists no such utility. The offsets of condenser and reboiler are fixed numbers. */
TOWERMOD_API void TOWRUTL_UTL_OFFSETS(int64_t* kind, int64_t* stage, int64_t* id, int64_t* unused4, int64_t* first,
                                      int64_t* second, int64_t* mode, int64_t* unused8, int64_t* ints);

/* Returns a utility's duty (W), and the temperatures (K) of the stream before and after it, from the stored
 * results; but a stripper's duty is the one in the input, and a condenser's duty and outlet temperature don't
 * include the subcooling. For an unknown utility of kind 2 or 3 the temperatures become missing, and `duty`
 * doesn't change. Every call ends by passing `status` (the word) and `out` (as `out2`) to TOWR_EUDL14. */
TOWERMOD_API void TOWRUTL_UTL_DUTITO(int64_t* unused1, int64_t* kind, int64_t* stage, int64_t* id,
                                     int64_t* unused5, int64_t* unused6, int64_t* ints, int64_t* unused8,
                                     double* reals, double* duty, double* inlet_temperature,
                                     double* outlet_temperature, int64_t* unused13, int64_t* unused14,
                                     int64_t* unused15, int64_t* unused16, int64_t* out, int64_t* status);

/* Returns the id of the stripper whose heat outlet is the stream with this id. `streams` is the block's outlet
 * list, ids have two words. If there is none, the first word of the result is blank. */
TOWERMOD_API void TOWR_GET_HEAT_STRIP(int64_t* ints, int64_t* streams, int64_t* stream_id, int64_t* stripper_id);

/* The same for a pseudo stream that shows a pumparound: returns its id, its two stages, and the code with which
 * the stream was entered. If there is none, only the first word of the id is written. */
TOWERMOD_API void TOWR_GET_ST_PUMP(int64_t* ints, int64_t* streams, int64_t* stream_id, int64_t* pumparound_id,
                                   int64_t* draw_stage, int64_t* return_stage, int64_t* code);

/* Data blocks. TOWR_CRUDE1: word 1 is true if the furnace is specified, word 2 is 1 if ".BLK." is in the model's
 * names. */
extern TOWERMOD_API int64_t TOWR_CRUDE1[2];
/* TOWR_CVXGLB: the number of sections in the last report pass: main column, strippers, furnace. */
extern TOWERMOD_API int64_t TOWR_CVXGLB[1];
/* TOWR_SUMSAV: word 1 is the number of the summary's index set that the tables of the column specifications of all
 * sections share; the main column's records declare it. */
extern TOWERMOD_API int64_t TOWR_SUMSAV[4];

/* The index of the column section that the library is working on, valid only within a call: the pool words at
 * which the index block, each array of variable numbers and each array of equation numbers start (in the order of
 * src/eo/index/arrays.h). */
extern TOWERMOD_API int64_t TOWR_EQXIDX[1];
extern TOWERMOD_API int64_t TOWR_EQXXIDX[202];
extern TOWERMOD_API int64_t TOWR_EQXRIDX[186];

#ifdef __cplusplus
}
#endif

#endif
