/*
 * Lists the references that an answer's chunks cite, each with its number, title and a short text.
 * The ids in the reference chunks are looked up, gathered by index and sorted before they are
 * drawn. A title becomes a link only when its url can be parsed, and a click on it is tracked. The
 * text is the description, or else the name of the source.
 */
import { useMemo } from "react"
import type { ContentChunk, MessageReference } from "#shared/chat/index.ts"
import { cn } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { findReference } from "../../messages/findReference.ts"
import { useTrackExternalLinkClicked } from "../external-links/useTrackExternalLinkClicked.ts"

export interface MessageSourcesProps {
  readonly contentChunks: readonly ContentChunk[] | null
  readonly references: readonly MessageReference[] | null
  readonly className: string
}

/** What the answer's numbers stand for. */
export function MessageSources({ contentChunks, references, className }: MessageSourcesProps) {
  const t = useTranslations("Chat.message")
  // Holds names for some sources. The casts to "AFP" below only satisfy the key type: has checks
  // the real value, and a source without an entry is shown as it stands.
  const ownSources = useTranslations("Chat.message.own_sources")
  const trackClick = useTrackExternalLinkClicked()
  const cited = useMemo(
    () => findCitedReferences(contentChunks ?? [], references),
    [contentChunks, references]
  )
  // Must stay below the hooks, which have to run in the same order on each render.
  if (cited.length === 0) return null
  return (
    <ol aria-label={t("sources")} className={cn("flex flex-col gap-4 text-ui-sm", className)}>
      {cited.map(({ index, reference: { title, url, description, source } }) => (
        <li key={index} className="flex items-start gap-2">
          <span className="mt-px min-w-3.75 shrink-0 rounded-xs bg-state-brand px-0.75 text-center text-ui-xs leading-3.75 font-strong text-brand">
            {index + 1}
          </span>
          <span className="min-w-0 wrap-anywhere">
            {url && URL.canParse(url) ? (
              <a
                href={url}
                target="_blank"
                rel="noopener noreferrer"
                onClick={() => trackClick(url)}
                className="font-medium text-default no-underline hover:underline"
              >
                {title}
              </a>
            ) : (
              <span className="font-medium">{title}</span>
            )}
            <span className="line-clamp-3 text-muted">
              {description ??
                (ownSources.has(source as "AFP") ? ownSources(source as "AFP") : source)}
            </span>
          </span>
        </li>
      ))}
    </ol>
  )
}

/**
 * What findReference gives for an id that it finds, without the empty case.
 */
type FoundReference = NonNullable<ReturnType<typeof findReference>>

/** Each source once, in the order of the numbers. */
function findCitedReferences(
  chunks: readonly ContentChunk[],
  references: readonly MessageReference[] | null
): readonly FoundReference[] {
  // Keyed by index and not by id, so two ids that lead to the same reference make one entry.
  const found = new Map<number, FoundReference>()
  for (const chunk of chunks) {
    if (chunk.type !== "reference") continue
    for (const id of chunk.referenceIds) {
      const reference = findReference(references, id)
      // An id without a reference is left out, so it takes no place in the list.
      if (reference) found.set(reference.index, reference)
    }
  }
  // The map keeps the order of the first citation. Indexes found as 2, 0, 2 are held as 2, 0 and
  // sorted to 0, 2, which the list shows as 1 and 3.
  return [...found.values()].toSorted((a, b) => a.index - b.index)
}
