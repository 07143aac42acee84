/** In steps of a tenth, so that the text changes seldom. Both from 0 to 1. */
export const getShownProgress = (progress: number): number =>
  Math.floor(Math.round(100 * progress) / 10) / 10
