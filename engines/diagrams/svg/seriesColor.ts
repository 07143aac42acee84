/** The colour of the series at an index; eight take turns. */
export const seriesColor = (index: number): string => `var(--_${(index % 8) + 1})`
