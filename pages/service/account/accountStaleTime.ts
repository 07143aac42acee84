/**
 * What is read everywhere is not asked for again by every part that appears. In milliseconds; a change that
 * this app makes counts at once.
 */
export const accountStaleTime = 5 * 60_000
