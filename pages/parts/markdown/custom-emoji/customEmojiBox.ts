import { createContext } from "react"
import { cn } from "../../../base/design-system/index.ts"

/** Pixels, or "compact" in the rows of tools. Without one an emoji is as large as the text around it. */
export type CustomEmojiSize = number | "compact"

/** "jumbo" around a text that has nothing but emojis. */
export const CustomEmojiSizeContext = createContext<"jumbo" | undefined>(undefined)

export interface CustomEmojiBoxStyle {
  readonly fixedPixelSize: number | undefined
  readonly className: string
}

const FRAMED_PIXEL_SIZE = 32

const boxClasses = {
  framed: "rounded-control bg-muted p-1",
  fixed: "align-middle",
  compact: "size-4 align-[-0.2em]",
  jumbo: "size-10 align-middle",
  inline: "size-[1.3em] align-[-0.3em]"
}

export function getCustomEmojiBoxStyle(
  size: CustomEmojiSize | undefined,
  framed: boolean,
  contextSize: "jumbo" | undefined,
  isHighlighted: boolean
): CustomEmojiBoxStyle {
  const fixedPixelSize = typeof size === "number" ? size : framed ? FRAMED_PIXEL_SIZE : undefined
  const kind = framed
    ? "framed"
    : fixedPixelSize !== undefined
      ? "fixed"
      : size === "compact"
        ? "compact"
        : (contextSize ?? "inline")
  return {
    fixedPixelSize,
    className: cn(boxClasses[kind], isHighlighted && "rounded-xs bg-marker")
  }
}
