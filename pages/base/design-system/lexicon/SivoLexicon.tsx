import type { ComponentProps } from "react"
import { IconBook, IconBookBookmark, IconFolder } from "../icons/files.tsx"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconBranch, IconPlug, IconPuzzlePiece, IconSparkle } from "../icons/objects.tsx"
import { cn } from "../kit/cn.ts"

const glyphs = {
  workflows: IconBranch,
  skills: IconSparkle,
  knowledge: IconBookBookmark,
  connectors: IconPlug,
  libraries: IconBook,
  projects: IconFolder,
  plugins: IconPuzzlePiece
} satisfies Readonly<Record<string, IconComponent>>

export type SivoLexiconGlyph = keyof typeof glyphs

export interface SivoLexiconProps extends Omit<ComponentProps<"span">, "children"> {
  readonly glyph: SivoLexiconGlyph
  readonly variant?: "grey" | undefined
  /** In steps of 4 pixels. */
  readonly iconSize?: number | undefined
}

/** The sign of a thing that the app has a word for. Wherever the thing stands, it has the same one. */
export function SivoLexicon({
  glyph,
  variant,
  iconSize = 4,
  className,
  ...spanProps
}: SivoLexiconProps) {
  const Glyph = glyphs[glyph]
  return (
    <span
      aria-hidden
      {...spanProps}
      className={cn("inline-flex shrink-0", variant === "grey" && "text-subtle", className)}
    >
      <Glyph size={iconSize * 4} />
    </span>
  )
}
