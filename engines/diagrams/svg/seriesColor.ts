/** Eight colours take turns. Each second round looks different, so that 16 series can be told apart. */
const baseColor = (index: number): string => `var(--_${(index % 8) + 1})`
const isSecondRound = (index: number): boolean => index % 16 >= 8

/** The colour of the series at an index. */
export const seriesColor = (index: number): string =>
  isSecondRound(index) ? `color-mix(in srgb,${baseColor(index)} 50%,var(--_g))` : baseColor(index)

/** The same as a ground for letters in the page's own colour: darker in a light theme, lighter in a dark one. */
export const seriesGround = (index: number): string =>
  `color-mix(in srgb,${baseColor(index)} ${isSecondRound(index) ? 45 : 80}%,var(--_t))`
