/*
 * Draws a toolbar with just the button that presents and the caller's comment button, leaving out
 * the editor's tools for slides, texts and shapes.
 */
import type { ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PresentButton } from "./PresentButton.tsx"

/** For decks that can only be read. */
export function ReaderToolbar({ commentButton }: { readonly commentButton: ReactNode }) {
  const t = useTranslations("Slides")
  return (
    <div
      role="toolbar"
      aria-label={t("tools")}
      className="flex shrink-0 items-center border-b border-default p-1"
    >
      <PresentButton />
      {commentButton}
    </div>
  )
}
