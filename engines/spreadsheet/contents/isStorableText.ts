/** Whether XML can hold each of its characters. */
export const isStorableText = (text: string): boolean =>
  // oxlint-disable-next-line no-control-regex
  !/\p{Cs}/u.test(text) && !/[\0-\u0008\u000B\u000C\u000E-\u001F\uFFFE\uFFFF]/.test(text)
