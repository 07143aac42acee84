/*
 * Lists the sources of an answer below it, in one of two forms that useMessageSources decides on.
 * Normally it is a numbered list, cut short with a button for the rest, which can already show
 * while the answer is being written. If there are citedSearchResults it is a button that opens the
 * searched pages in a popover, and that waits until the answer is done.
 */
import { Suspense, useState } from "react"
import type { ChatMessage, MessageReference } from "#shared/records/chat/index.ts"
import {
  cn,
  SivoButton,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { numberSources, sourceKey, useMessageSources } from "./getMessageSources.ts"
import { ReferenceLink } from "./ReferenceLink.tsx"
import { useReferences } from "./ReferencesContext.tsx"
import { useReferenceSourceDisplayName } from "./referenceSource.ts"
import { ReferencesPanelButton } from "./ReferencesPanelButton.tsx"
import { SourceIcon, SourceIconStack } from "./SourceIcon.tsx"
import { toSourceListItem } from "./sourceItems.ts"
import { SourceNumber } from "./SourceNumber.tsx"

export interface MessageSourcesProps extends Pick<ChatMessage, "contentChunks"> {
  /** More may be cited yet. */
  readonly isGenerating: boolean
  readonly className: string
}

/** Below an answer more would be a page of their own. */
const MAX_SOURCES = 10

/** What the answer's numbers stand for. Without numbers, the pages that it has looked at. */
export function MessageSources({ contentChunks, isGenerating, className }: MessageSourcesProps) {
  const t = useTranslations("Chat")
  // Goes one way only: once the whole list is shown, nothing here cuts it short again.
  const [isWhole, setIsWhole] = useState(false)
  const { references } = useReferences()
  const { sources, citedSearchResults } = useMessageSources({ contentChunks })
  // Comes before the choice of form, so without sources neither the list nor the searched pages
  // leave an empty box.
  if (sources.length === 0) return null
  if (citedSearchResults) {
    // A citation may still arrive and call for the numbered list, so the pages aren't shown and
    // then swapped under the reader.
    if (isGenerating) return null
    return (
      <Suspense fallback={null}>
        <SearchedPages pages={citedSearchResults} className={className} />
      </Suspense>
    )
  }
  // Numbers come from all references of the message, not from the place in this list. If sources
  // leaves out the second reference, the list runs 1, 3, 4.
  const numbers = numberSources(references ?? [])
  // A button for a single one would take its place.
  const shown =
    isWhole || sources.length <= MAX_SOURCES + 1 ? sources : sources.slice(0, MAX_SOURCES)
  // With 11 sources all are shown and this is 0. With 12 the first 10 are shown and the button
  // offers 2, so it never offers just one.
  const restCount = sources.length - shown.length
  return (
    <div className={cn("flex flex-col gap-3 text-ui-sm", className)}>
      <ol aria-label={t("message.sources")} className="flex flex-col gap-4">
        {shown.map((source) => {
          // Falls back to 0 for a source that isn't among the references. The same number goes to
          // the list item and to the visible mark, so the two agree.
          const number = numbers.get(sourceKey(source)) ?? 0
          return (
            // A copy of the list has the numbers as its marks.
            <li key={sourceKey(source)} value={number} className="flex items-start gap-2">
              <SourceNumber number={number} className="mt-px shrink-0 select-none" />
              <SourceText source={source} />
            </li>
          )
        })}
      </ol>
      {restCount > 0 && (
        <SivoButton
          variant="ghost"
          className="-ms-2.75 self-start"
          onClick={() => setIsWhole(true)}
        >
          {t("sources.show_more", { count: restCount })}
        </SivoButton>
      )}
      {!isGenerating && <ReferencesPanelButton />}
    </div>
  )
}

/**
 * Below the title stands the description or, if there is none, a name for the source: a translated
 * one where the messages have an entry for it, otherwise the display name. The casts only satisfy
 * the type of the translation keys; at run time "has" checks the real name.
 */
function SourceText({ source }: { readonly source: MessageReference }) {
  const ownSources = useTranslations("Chat.message.own_sources")
  const { getReferenceSourceDisplayName } = useReferenceSourceDisplayName()
  const { title, description, source: name } = source
  return (
    <span className="min-w-0 wrap-anywhere">
      <ReferenceLink
        reference={source}
        className="font-medium text-default no-underline [&:is(:any-link,[role=button])]:hover:underline"
      >
        {title}
      </ReferenceLink>{" "}
      <span className="line-clamp-3 text-muted">
        {description ??
          (ownSources.has(name as "AFP")
            ? ownSources(name as "AFP")
            : getReferenceSourceDisplayName(source))}
      </span>
    </span>
  )
}

/**
 * Limits the icons on the button alone. Its count and the popover cover all pages.
 */
const MAX_ICONS = 4

/** Pages without an icon of their own would all show the same one. */
function chooseIcons(pages: readonly MessageReference[]): readonly MessageReference[] {
  // An icon may stand on the page itself or in its metadata. Of six pages with five icons the
  // first four are taken. If none has one, a single page stands for all, and an empty list stays
  // empty.
  const withIcon = pages.filter(({ favicon, metadata }) => favicon ?? metadata?.["favicon"])
  return withIcon.length > 0 ? withIcon.slice(0, MAX_ICONS) : pages.slice(0, 1)
}

interface SearchedPagesProps {
  readonly pages: readonly MessageReference[]
  readonly className: string
}

/**
 * The button names how many pages were searched, and its popover lists each with icon, link and a
 * short text.
 */
function SearchedPages({ pages, className }: SearchedPagesProps) {
  const t = useTranslations("Chat.sources")
  return (
    <div className={cn("flex items-start", className)}>
      <SivoPopover>
        <SivoPopoverTrigger asChild>
          <SivoButton variant="ghost" className="-ms-2.75">
            <SourceIconStack sources={chooseIcons(pages)} />
            {t("searched", { count: pages.length })}
          </SivoButton>
        </SivoPopoverTrigger>
        <SivoPopoverContent className="w-80">
          <ul className="flex flex-col gap-3">
            {pages.map((page) => {
              // The item needs a url that is a string, so a missing one becomes empty. It supplies
              // only the texts: icon, link and key use the page as it came.
              const item = toSourceListItem({ ...page, url: page.url ?? "" })
              return (
                <li key={sourceKey(page)} className="flex items-start gap-2">
                  <SourceIcon reference={page} />
                  <span className="min-w-0 wrap-anywhere">
                    <ReferenceLink
                      reference={page}
                      className="font-medium text-default no-underline [&:is(:any-link,[role=button])]:hover:underline"
                    >
                      {item.title}
                    </ReferenceLink>{" "}
                    <span className="line-clamp-2 text-muted">
                      {item.content ?? item.sourceDisplayName}
                    </span>
                  </span>
                </li>
              )
            })}
          </ul>
        </SivoPopoverContent>
      </SivoPopover>
    </div>
  )
}
