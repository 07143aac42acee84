/*
 * Renders shortcodes as options and holds the helpers that tie them to keyboard handling. The
 * highlight belongs to the caller: pointer moves and clicks are only reported through callbacks,
 * and `neighbour` works out the next highlight from the same ordered list.
 */
import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { CustomEmoji } from "../../../parts/markdown/index.ts"

export interface CustomEmojiOptionsProps {
  readonly shortcodes: readonly string[]
  readonly highlighted: string | undefined
  readonly onHighlight: (shortcode: string) => void
  readonly onChoose: (shortcode: string) => void
}

/** The emojis to choose from. The keys come from the text field, which keeps the focus. */
export function CustomEmojiOptions({
  shortcodes,
  highlighted,
  onHighlight,
  onChoose
}: CustomEmojiOptionsProps): ReactNode {
  // Preventing the default of `mousedown` keeps the browser from moving the focus out of the text
  // field before the click chooses.
  return shortcodes.map((shortcode) => (
    <div
      key={shortcode}
      id={emojiOptionId(shortcode)}
      role="option"
      aria-selected={shortcode === highlighted}
      className={cn(
        "flex h-7 cursor-default items-center gap-2 rounded-control px-2",
        shortcode === highlighted && "bg-state-hover"
      )}
      onPointerMove={() => onHighlight(shortcode)}
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onChoose(shortcode)}
    >
      <span aria-hidden>
        <CustomEmoji shortcode={shortcode} value={`:${shortcode}:`} />
      </span>
      <span className="truncate">{shortcode}</span>
    </div>
  ))
}

export function emojiOptionId(shortcode: string | undefined): string | undefined {
  return shortcode && `custom-emoji-${shortcode}`
}

/** The option that an arrow key leads to, around both ends. */
export function neighbour(
  shortcodes: readonly string[],
  highlighted: string | undefined,
  direction: "previous" | "next"
): string | undefined {
  // With three options, "next" from index 2 gives 3 % 3 = 0, and "previous" from 0 gives `at(-1)`,
  // the last. An unlisted highlight counts as -1, so "next" leads to the first and "previous" to
  // the last. An empty list gives undefined.
  const index = highlighted === undefined ? -1 : shortcodes.indexOf(highlighted)
  return direction === "next"
    ? shortcodes[(index + 1) % shortcodes.length]
    : shortcodes.at(Math.max(index, 0) - 1)
}
