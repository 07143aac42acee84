import type { RefCallback } from "react"

export interface EditorTypographyProbeProps {
  /** Gets the element to observe. */
  readonly observeTypography: RefCallback<HTMLElement>
}

/** One em wide and one line high: its size tells the font size and the line height around it. */
export function EditorTypographyProbe({ observeTypography }: EditorTypographyProbeProps) {
  return (
    <span
      ref={observeTypography}
      aria-hidden
      className="pointer-events-none invisible absolute h-[1lh] w-[1em]"
      style={{ font: "inherit" }}
    />
  )
}
