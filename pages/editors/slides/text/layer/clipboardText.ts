import { LINE_BREAK, PARAGRAPH_BREAK } from "#shared/records/presentations/intents/textIntents.ts"

/** What other programs wrote, with our breaks, and none at its end. */
export const toSlideText = (text: string): string =>
  text.replace(/(?:\r\n|\r|\n)+$/, "").replaceAll(/\r\n|\r|\n/g, PARAGRAPH_BREAK)

/** What other programs read: each break ends a line. */
export const toPlainText = (text: string): string => text.replaceAll(LINE_BREAK, "\n")
