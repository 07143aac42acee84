/** What an agent wrote over several lines, in one. */
export const joinLines = (text: string): string => text.replaceAll(/\s+/g, " ")
