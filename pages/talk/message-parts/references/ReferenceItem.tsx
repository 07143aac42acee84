/*
 * Draws one entry in the list of an answer's sources. A source that `isAFP` accepts becomes a
 * button that hands the reference to the caller; any other becomes a link whose click is tracked
 * and, for a document of the knowledge, also opens that document. Below stand a few passages to
 * show what the source says.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { type ChatMessage, KNOWLEDGE_SOURCE_NAME } from "#shared/records/chat/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { urlWithoutQuery } from "../../files/index.ts"
import { getCitableExtracts } from "../citations/citableExtracts.ts"
import { getReferenceHref, isAFP } from "../citations/referenceLinks.ts"
import { SourceIcon } from "../citations/SourceIcon.tsx"
import { SourceLink } from "../citations/SourceLink.tsx"
import { SourceNumber } from "../citations/SourceNumber.tsx"
import { SourceOrigin } from "../citations/SourceOrigin.tsx"
import { readKnowledgeLink } from "../citations/useKnowledgeSourcePresentation.ts"
import { useOpenKnowledgeBaseFile } from "../citations/useOpenKnowledgeBaseFile.ts"
import type { AggregatedReference } from "./aggregateReferences.ts"

/**
 * Applied after the extracts are made, so a source with five of them shows the first three.
 */
const MAX_PASSAGES = 3
const MAX_PASSAGE_WORDS = 60

export interface ReferenceItemProps {
  readonly reference: AggregatedReference
  /** The answer that cites it. */
  readonly message: ChatMessage
  /**
   * Gets the whole reference, because the article dialog needs its title and source as well as its
   * `url`, which serves as the article's id.
   */
  readonly onOpenArticle: (article: AggregatedReference) => void
}

/** A source with its numbers, where it is from, and what the answer has read there. */
export function ReferenceItem({ reference, message, onOpenArticle }: ReferenceItemProps) {
  const { title, description, aggregatedIndexes } = reference
  const openFile = useOpenKnowledgeBaseFile(message)
  // Null for a source that is not a document of the knowledge. It decides both how the link
  // presents itself and whether a click calls `openFile`.
  const document = readKnowledgeLink(reference)
  const extracts = getCitableExtracts(reference, MAX_PASSAGE_WORDS).slice(0, MAX_PASSAGES)
  // The description is only a substitute: as soon as there is one extract, it is not shown. With
  // neither, or with an empty description, no passage is drawn.
  const passages = extracts.length > 0 ? extracts : description ? [description] : []
  return (
    <li className="flex flex-col gap-1 wrap-anywhere">
      <span className="flex items-center gap-1.5 text-ui-xs text-muted">
        {aggregatedIndexes.map((number) => (
          <SourceNumber key={number} number={number} className="shrink-0" />
        ))}
        <SourceIcon reference={reference} />
        <SourceOrigin reference={reference} />
      </span>
      {isAFP(reference) ? (
        <button
          type="button"
          dir="auto"
          onClick={() => onOpenArticle(reference)}
          className="rounded-xs text-start font-medium hover:underline"
        >
          {title}
        </button>
      ) : (
        <SourceLink
          dir="auto"
          href={getReferenceHref(reference)}
          opensHere={document !== null}
          onClick={() => {
            trackClick(reference, message)
            if (document) openFile({ name: title, path: document.path })
          }}
          className="font-medium text-default no-underline any-link:hover:underline"
        >
          {title}
        </SourceLink>
      )}
      {passages.map((passage) => (
        <span key={passage} dir="auto" className="text-muted">
          {passage}
        </span>
      ))}
    </li>
  )
}

/**
 * Reports a click on a source link. The button for agency articles does not come through here.
 */
function trackClick({ url, source }: AggregatedReference, message: ChatMessage): void {
  const { chatId, id, version } = message
  // A knowledge url holds the path of a document, such as handbook/decisions.md, so it is left out
  // of the event and only the source name is sent. Other addresses go through `urlWithoutQuery`
  // first.
  const isPublic = url !== undefined && source !== KNOWLEDGE_SOURCE_NAME
  // The answer's id and version are sent under two pairs of names, which must stay equal. Address
  // and source are left out entirely when there is nothing to send, not set to undefined.
  track(TrackingEventName.REFERENCE_CLICKED, {
    chat_id: chatId,
    message_id: id,
    message_version: version,
    ...(isPublic && { reference_url: urlWithoutQuery(url) }),
    ...(source !== undefined && { reference_source: source }),
    answer_id: id,
    answer_version: version
  })
}
