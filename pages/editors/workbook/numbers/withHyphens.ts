/** Before a number that stands alone in its cell. */
const MINUS = /(?<=^|\t)−(?=[\d., \u00A0\u202F]*\d[ \u00A0\u202F]?[%\p{Sc}]? *(?:\t|$))/gmu

/** The grid takes only the hyphen for a minus. */
export const withHyphens = (text: string): string => text.replaceAll(MINUS, "-")
