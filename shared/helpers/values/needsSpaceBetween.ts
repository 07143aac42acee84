/** Scripts that put no space between words. */
const unspaced = String.raw`[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}\u3000-\u303f\uff00-\uffef]`
/** Which side they belong to, only the text around them tells: „So“ and “so” begin and end with the same one. */
const quotes = `["'“”‘’„«»]`
const UNSPACED_END = new RegExp(
  String.raw`(?:\s|${unspaced}|[/([{¿¡]|(?<!\s)[-–—]|(?:^|[\s([{])${quotes})$`,
  "u"
)
const UNSPACED_START = new RegExp(
  String.raw`^(?:\s|${unspaced}|[,.;:!?…)\]}،؛؟]|${quotes}(?:$|[\s,.;:!?…)\]}،؛؟]))`,
  "u"
)

/** Whether two texts that were written apart need a space to stand side by side. */
export const needsSpaceBetween = (before: string, after: string): boolean =>
  before !== "" && after !== "" && !UNSPACED_END.test(before) && !UNSPACED_START.test(after)
