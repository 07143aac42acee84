/** Code, a path or an address for a text: in one that reads from the right it keeps its order. */
export const asCode = (code: string): string => `\u2066${code}\u2069`
