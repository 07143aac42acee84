/*
 * Lays out names and texts as a description list that scrolls once it reaches its greatest height.
 * Both go through `showHiddenCharacters` before they are rendered. `endMark` sits inside the last
 * text, so an empty list doesn't show it.
 */
import type { ReactNode } from "react"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface Argument {
  /**
   * Also the React key of its row, which is why it has to be unique.
   */
  readonly name: string
  readonly text: string
}

export interface ArgumentListProps {
  /** No name comes twice. */
  readonly entries: readonly Argument[]
  /** Stands behind the last one. */
  readonly endMark: ReactNode
}

/** All that somebody would allow, to the letter. */
export function ArgumentList({ entries, endMark }: ArgumentListProps) {
  const t = useTranslations("Chat.tool_confirmation")
  // Each row is a subgrid over both columns, so the names share one width, limited to 30% of the
  // list.
  return (
    <dl
      // Whoever has only a keyboard scrolls it, too.
      tabIndex={0}
      aria-label={t("details")}
      className="grid max-h-[max(72px,min(30vh,240px,100dvh-312px))] grid-cols-[fit-content(30%)_minmax(0,1fr)] gap-x-3 gap-y-1 overflow-y-auto select-text"
    >
      {entries.map(({ name, text }, place) => (
        <div key={name} className="col-span-2 grid grid-cols-subgrid">
          <dt className="wrap-anywhere text-muted">
            <bdi>{showHiddenCharacters(name, "line")}</bdi>
          </dt>
          <dd
            dir="auto"
            className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap"
          >
            {showHiddenCharacters(text)}
            {place === entries.length - 1 && endMark}
          </dd>
        </div>
      ))}
    </dl>
  )
}
