/** A processor share, or the mark of one that is not known yet. */
export const formatShare = (percent: number | null): string =>
  percent === null ? "–" : `${percent.toFixed(1)} %`
