/** The text on a single line, its words one blank apart. */
export const toOneLine = (text: string): string => text.replace(/\s+/g, " ").trim()
