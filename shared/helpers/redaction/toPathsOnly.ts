/**
 * What follows the path of an address: a question to the service quotes what somebody looks for, and a link
 * what they write. Looked for from its first mark backwards, so that a long text is read once.
 */
const QUERY = /(?<=(?::\/\/|(?<![^\s"'(=])\/)[^\s"'\\?#]*)[?#][^\s"'\\]*/g

export const toPathsOnly = (text: string): string => text.replaceAll(QUERY, "")
