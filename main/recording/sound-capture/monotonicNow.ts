/** Milliseconds of the clock that dates all sound: every process reads the same, and nobody can set it. */
export const monotonicNow = (): number => Number(process.hrtime.bigint()) / 1e6
