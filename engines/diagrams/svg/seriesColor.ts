/** The colour of the series at an index; eight take turns. */
export const seriesColor = (index: number): string => `var(--_${(index % 8) + 1})`

/** The same as a ground for letters in the page's own colour: darker in a light theme, lighter in a dark one. */
export const seriesGround = (index: number): string =>
  `color-mix(in srgb,${seriesColor(index)} 80%,var(--_t))`
