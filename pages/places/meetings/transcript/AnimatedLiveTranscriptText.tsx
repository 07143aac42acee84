/** Blanks, words, and single letters of the scripts that put no blank between words. */
const PART_PATTERN =
  /\s+|[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]|[^\s\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]+/gu

/** What is being said. A word that is new, or was understood otherwise at first, fades in; the others stay. */
export const AnimatedLiveTranscriptText = ({ text }: { readonly text: string }) =>
  Array.from(text.matchAll(PART_PATTERN), ({ 0: part, index }) =>
    part.trim() === "" ? (
      part
    ) : (
      <span key={`${index} ${part}`} className="animate-fade-in">
        {part}
      </span>
    )
  )
