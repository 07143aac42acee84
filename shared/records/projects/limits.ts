/** In characters. */
export const maxProjectNameLength = 100
