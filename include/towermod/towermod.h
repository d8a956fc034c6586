/* TOWERMOD: a refinery fractionation tower as a unit operation of a steady-state flowsheet simulator.
 *
 * The host loads the library and calls these routines on one thread, one block at a time. Every argument is passed
 * by reference; integers and reals are 8-byte words, vectors are 1-based in all descriptions, texts stand four
 * characters to a word, logical words are -1 (true) or 0 (false). A value at or above the host's missing marker is
 * missing.
 *
 * A block comes with these, under the same names in every routine:
 *   block, block_id    its handle in the host's pool, and its id of two words
 *   status             its status vector, of which the library uses the words
 *                         1, 2  the diagnostic levels of simulation and properties
 *                         3     an option that it hands to the host's check of heating curves
 *                         5     the block status, see below
 *                         6     whether the stored solution may start the next run: 1 no, 2 yes
 *                         15    the free-water option: 0 off, 1 in force; the input check refuses 2, dirty water
 *                         16    a word that it clears, and hands to the host at the block's exit and in the report
 *                         18    the block's print level for the Newton solve; if missing, the host's own
 *                         26    a logical: the equation-oriented model is lacking
 *   property_options   its property option set, six words
 *   ints, reals        its input and stored results, laid out by the host (src/block/words/ names the words)
 *   locations          word k is the start of work array k in the host's integer or real work area
 *                      (src/block/work_arrays.h and model_arrays.h)
 *   inlets, outlets    the counts of all its streams; the lists hold their references, the material streams first
 *                      and the `heat_inlets` and `heat_outlets` last
 *   options            its report options (src/block/report_options.h)
 *   results            room for the size vector that the host's costing reads
 * Arguments that are named by their position are the host's own: the library hands them on or leaves them alone.
 * What the host must provide in turn is declared in src/host/. The headers named here are installed beside this
 * one, without the "src/". No routine may be called while another one runs.
 *
 * A message has one of five severities: 0 terminal, 1 the block is bypassed or has failed, 2 input error, 3
 * warning (a value was ignored, assumed, adjusted or reset), 4 information.
 *
 * The block status is 0 for a converged block. Those with * are warnings, the others errors:
 *   -1*  no feed                                    -16* vapour denser than liquid: no sizing or rating
 *   -2   bad input, or no start                     -17* a tray rating lies beyond its correlation
 *   -3   not converged                              -18  a tray sizing hasn't converged
 *   -4   the column dries up                        -19  no room for the Newton solve's factors
 *   -5   the specifications can't be met            -20  its Jacobian is singular
 *   -6   diverged                                   -21  the equation-oriented model has failed
 *   -7   the distillate's vapour share isn't found  -22* it has drawn warnings
 *   -8   a vary has stopped at its bound            -23* targeting has approximated its key components
 *   -9   a vary lies outside its bounds             -24* targeting is skipped
 *   -10  the component balance is open              -25  the subcooled reflux is above its bubble point
 *   -11  sizing or rating has failed                -26* an efficiency of a packing is ignored
 *   -12  that of trays has                          -27  a stage has a negative flow
 *   -13  the pressure update hasn't converged       -99    no time is left
 *   -14  a property specification has failed        -9998  the run was interrupted
 *   -15  the feeds have one component only          -9999  the block is running
 * The library itself never sets -12 and -22, nor the equation-oriented errors -1001 to -1099.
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

/* Checks a block's input when the host takes it in. Faults become numbered messages, and nothing else tells
 * of them: the block status stays as it was, and it is for the host not to run a block that drew a message of
 * severity 2 or less: such a run may end as converged all the same. Unless a fault of severity 1 has stopped it,
 * the input is completed with the defaults and lists that the runs read.
 *
 * The list of the stages of each section, which word 389 of `ints` places, must be filled beforehand: the checks
 * read it. Word 49 of HDB_ERRTWO tells the pass: with 1 the input is checked and faults are reported, with any
 * other value, or with word 27 of `ints` at 0, it is only completed. Dirty water is refused in every pass. */
TOWERMOD_API void TOWR_ZUDL14(int64_t* block, int64_t* block_word, int64_t* status, int64_t* block_count,
                              int64_t* block_id, int64_t* report_word6, int64_t* property_options,
                              int64_t* report_word8, int64_t* locations, int64_t* int_length, int64_t* ints,
                              int64_t* real_length, double* reals, int64_t* inlets, int64_t* inlet_list,
                              int64_t* outlets, int64_t* outlet_list, int64_t* heat_inlets, int64_t* heat_outlets);

/* Runs a block that has passed the input check. The outcome stands in word 5 of `status`: 0 converged, negative an
 * error or a warning (see above; TOWR_EUDL14 tells the host which). The products stand in the outlet
 * streams. The call is
 *   - a report pass when word 1 of HDB_RPTGLB is 1: it writes the report and the summary records;
 *   - an equation-oriented request when word 1530 of `ints` is not 0. The words behind it, where not 0, ask for
 *       1531 the configuration, which leaves the numbers of variables, equations and nonzeros in 1520 to 1522
 *       1532 the build: names, fixed variables, pattern; so does 1539, and 1535 with the configuration reset
 *       1533 a sequential solve; the next start values come from its solution, but the streams stay as they are
 *            unless 1538 is asked for as well
 *       1534 start values from the stored solution, with configuration and build
 *       1536 the residuals, or else 1537 the Jacobian
 *       1538 the variables copied back as the block's solution; not together with the residuals
 *     The model stands in the work arrays. Where there is none to answer with, word 26 of `status` becomes true;
 *     the host clears it;
 *   - otherwise a calculation. With word 33 of HDB_GLOBAL at 2 it only makes the results of the stored solution,
 *     and at 0 nothing is calculated, nor any request answered.
 * Where KU_GETEOO answers the equation-oriented option 1, the next calculation after a converged one is handed to
 * the host's KU_USER3RT instead. */
TOWERMOD_API void TOWR_UDL14I(int64_t* block, int64_t* block_word, int64_t* status, int64_t* block_count,
                              int64_t* block_id, int64_t* report_word6, int64_t* property_options,
                              int64_t* report_word8, int64_t* locations, int64_t* int_length, int64_t* ints,
                              int64_t* real_length, double* reals, int64_t* inlets, int64_t* inlet_list,
                              int64_t* outlets, int64_t* outlet_list, int64_t* heat_inlets, int64_t* heat_outlets,
                              int64_t* report_word20, int64_t* options, int64_t* results_length, double* results);

/* The block driver behind it, with the block's four work areas. It takes the requests from KU_STEXTR, where
 * TOWR_UDL14I has put them, and hands no block over. Whatever their names say, `srwork` (behind word 2 of
 * HDB_STWKWK) holds the integers of the stream work area and `siwork` (behind word 1) its reals. */
TOWERMOD_API void TOWR_UD14II(int64_t* block, int64_t* block_word, int64_t* status, int64_t* block_count,
                              int64_t* block_id, int64_t* report_word6, int64_t* property_options,
                              int64_t* report_word8, int64_t* locations, int64_t* int_length, int64_t* ints,
                              int64_t* real_length, double* reals, int64_t* inlets, int64_t* inlet_list,
                              int64_t* outlets, int64_t* outlet_list, int64_t* heat_inlets, int64_t* heat_outlets,
                              int64_t* report_word20, int64_t* options, int64_t* results_length, double* results,
                              int64_t* iwork, double* rwork, int64_t* srwork, double* siwork);

/* The heating and cooling curves that the block's input asks for, of a solved block: each goes to the host's
 * HTC_HCVINT. A report pass makes them by itself. `stage_options` has six words for each stage, `components`
 * counts those of the column, `water_on_stages` is a logical; the last two words are handed on. `status` is left
 * as it was, even by a call that runs out of memory. */
TOWERMOD_API void TOWR_UDL14H(int64_t* inlets, int64_t* inlet_list, int64_t* outlets, int64_t* outlet_list,
                              int64_t* int_length, int64_t* ints, int64_t* real_length, double* reals,
                              int64_t* unused9, int64_t* stage_options, int64_t* unused11, int64_t* block_id,
                              int64_t* unused13, int64_t* status, int64_t* components, int64_t* heat_inlets,
                              int64_t* heat_outlets, int64_t* unused18, int64_t* locations,
                              int64_t* water_on_stages, int64_t* word21, int64_t* word22);

/* Turns a block status (the word, not the vector) into the host's status message: through KU_EOERR for -1001 to
 * -1099, else through KU_STAT01. The other three arguments are theirs. */
TOWERMOD_API void TOWR_EUDL14(int64_t* status, int64_t* out1, int64_t* out2, int64_t* flag);

/* Can the equation-oriented model represent the block? `result`: 0 yes; -1 and -2 it has second-liquid stages in
 * the main column or in a stripper; -3 its pressures follow a packing or a user's tray rating. A finding is told,
 * and sets word 26 of the block's status vector. */
TOWERMOD_API void TOWRUTL_CHK_INP(int64_t* block, int64_t* result);

/* The name of the equation-oriented variable that holds a result; blanks when there is none. The result is given
 * by two keywords of three words ("PROFILE", "TEMP") and by ids of two words (stage, component, stripper and so
 * on). `name_form`: 0 no name, 1 "B1.BLK.TR_5_V_TEMP" with the ids of streams, 2 and 3 "B1.TR_5_V_TEMP". `sign`
 * becomes -1 where the variable is heat removed. `of_utility` becomes -1 for the results of utilities, which the
 * host names itself. `name` and `block_id` are characters; their lengths come last, by value. */
TOWERMOD_API void TOWR_TOWERMOD_SETEON(int64_t* name_form, int64_t* block, int64_t* form, int64_t* variable,
                                       int64_t* unused5, int64_t* id1, int64_t* id2, int64_t* id3,
                                       int64_t* unused9, int64_t* unused10, char* name, char* block_id,
                                       double* sign, int64_t* utility_option, int64_t* of_utility,
                                       size_t name_length, size_t block_id_length);

/* The places of six words in `ints`: 120 (the strippers' heat inlets), 1520 (the model's size), 1530 (its
 * requests), 837 (the column's components), 182 (the qualifiers of design specifications), 361 (the number of
 * components). `list` has room for `count` words and for six at least; those behind the sixth become 0. */
TOWERMOD_API void TOWR_CRDLOC(int64_t* count, int64_t* list);

/* Does nothing; the host expects it of every model. */
TOWERMOD_API void TOWR_TOWRSP(void);

/* The variables of an inlet (SIN) or outlet (SOUT) in the built equation-oriented model: the numbers of the first
 * and of the last. A material stream runs from its mole flow over temperature, pressure, enthalpy and molar volume
 * to its mole fractions; a heat stream is one duty, so both numbers are the same. Ports count from 1, heat ports
 * last. Both become 0 for a port that the block lacks or that has no variables, such as a heat inlet whose
 * pumparound is fixed without it. Assumed: the host takes the second answer as the last variable. One that wants a
 * count needs last - first + 1.
 */
TOWERMOD_API void TOWRUTL_SIN_VLOC(int64_t* block, int64_t* port, int64_t* first, int64_t* last);
TOWERMOD_API void TOWRUTL_SOUT_VLOC(int64_t* block, int64_t* port, int64_t* first, int64_t* last);

/* A duty that a heating or cooling utility serves goes by `kind`: 1 the heater of `stage`, 2 the pumparound and 3
 * the stripper's reboiler of `id` (two words), 4 the condenser, 5 the reboiler.
 *
 * The two offsets of its variables; `mode` 6 asks for another first one. Both stay as they were where the block
 * lists no such utility; those of condenser and reboiler are fixed numbers. */
TOWERMOD_API void TOWRUTL_UTL_OFFSETS(int64_t* kind, int64_t* stage, int64_t* id, int64_t* unused4, int64_t* first,
                                      int64_t* second, int64_t* mode, int64_t* unused8, int64_t* ints);

/* Its duty (W) and the temperatures (K) of the stream before and behind it, from the stored results; but a
 * stripper's duty is the one that was entered. For an unknown one the temperatures become missing and `duty`
 * stays. Every call ends by handing `status` (the word) and `out` (as `out2`) to TOWR_EUDL14. */
TOWERMOD_API void TOWRUTL_UTL_DUTITO(int64_t* unused1, int64_t* kind, int64_t* stage, int64_t* id,
                                     int64_t* unused5, int64_t* unused6, int64_t* ints, int64_t* unused8,
                                     double* reals, double* duty, double* inlet_temperature,
                                     double* outlet_temperature, int64_t* unused13, int64_t* unused14,
                                     int64_t* unused15, int64_t* unused16, int64_t* out, int64_t* status);

/* The id of the stripper whose heat outlet is the stream of this id. `streams` is the block's outlet list, ids
 * have two words. Without one the first word of the answer is blank. */
TOWERMOD_API void TOWR_GET_HEAT_STRIP(int64_t* ints, int64_t* streams, int64_t* stream_id, int64_t* stripper_id);

/* The same for an outlet that shows a pumparound: its id, its two stages, and the code with which the stream was
 * entered. Without one only the first word of the id is written. */
TOWERMOD_API void TOWR_GET_ST_PUMP(int64_t* ints, int64_t* streams, int64_t* stream_id, int64_t* pumparound_id,
                                   int64_t* draw_stage, int64_t* return_stage, int64_t* code);

/* Data blocks. TOWR_CRUDE1: word 1 tells whether the furnace is specified, word 2 the equation-oriented option. */
extern TOWERMOD_API int64_t TOWR_CRUDE1[2];
/* TOWR_CVXGLB: the number of sections that the last report pass has shown: main column, strippers, furnace. */
extern TOWERMOD_API int64_t TOWR_CVXGLB[1];
/* TOWR_SUMSAV: word 1 is the number of the summary's index set that the tables of the column specifications of all
 * sections share; the main column's records declare it. */
extern TOWERMOD_API int64_t TOWR_SUMSAV[4];

/* The index of the column section that the library is working on, valid only within a call: the pool word at which
 * the index block starts, and those of its arrays of variable numbers and of equation numbers (in the order of
 * src/eo/index/arrays.h). */
extern TOWERMOD_API int64_t TOWR_EQXIDX[1];
extern TOWERMOD_API int64_t TOWR_EQXXIDX[202];
extern TOWERMOD_API int64_t TOWR_EQXRIDX[186];

#ifdef __cplusplus
}
#endif

#endif
