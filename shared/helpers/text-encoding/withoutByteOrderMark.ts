/** A file keeps its mark, but to a parser it is a letter before everything else. */
export const withoutByteOrderMark = (text: string): string => text.replace(/^\uFEFF/, "")
