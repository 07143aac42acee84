/*
 * Offers documents while a mention is being typed and turns the picked one into a chip. Rows come
 * from two sources: what the thread speaks of, read once, and the bot's full list, which may
 * arrive later. Both are merged, filtered by the typed query and shown in the menu.
 */
import { useState } from "react"
import { SivoDocumentIcon } from "../../../base/design-system/index.ts"
import {
  ComposerMentionMenu,
  useMentionTrigger,
  type MentionTrigger
} from "../../../talk/composer/index.ts"
import { toFileNameParts, useDocuments } from "../../documents/index.ts"
import { useNow } from "../../faces/index.ts"
import { useBotId } from "../../procedures/index.ts"
import { chipAttrs } from "../chips/composerContent.ts"
import { documentsOfThread, matchingDocuments, withListing } from "../chips/matchingDocuments.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"
import { useThreadCopy } from "../words/useThreadCopy.ts"

interface DocumentMenuProps {
  readonly stream: BotThreadStream | null
}

/** Behind "@": documents that the message is about. */
export function DocumentMenu({ stream }: DocumentMenuProps) {
  const trigger = useMentionTrigger()
  // The rows are mounted only while there is a trigger, so the thread is read afresh when the menu
  // opens again.
  return trigger && <DocumentRows trigger={trigger} stream={stream} />
}

const noDocuments = { listing: undefined, rows: [] }

function DocumentRows({
  trigger,
  stream
}: DocumentMenuProps & { readonly trigger: MentionTrigger }) {
  const copy = useThreadCopy()
  // Read once per opening, so messages that arrive meanwhile don't reorder the rows under the
  // user's hand.
  const [ofThread] = useState(() => documentsOfThread(stream))
  const documents = useDocuments(useBotId(), useNow(), null)
  // Until the list is ready, listing is undefined and withListing falls back to the thread's own
  // documents. Once it is there, those that it doesn't hold drop out.
  const { listing, rows: known } = documents.kind === "ready" ? documents : noDocuments
  const rows = matchingDocuments(withListing(ofThread, listing), trigger.query)
  return (
    <ComposerMentionMenu
      trigger={trigger}
      label={copy.chip.documents}
      rows={rows.map(({ path }) => {
        const { fileName } = toFileNameParts(path)
        return {
          key: path,
          icon: <SivoDocumentIcon name={fileName} />,
          label: fileName,
          meta: known.find((row) => row.path === path)?.folder ?? null
        }
      })}
      emptyText={null}
      onPick={(place) => {
        // The place counts within the filtered rows of this render. One without a row picks
        // nothing.
        const row = rows[place]
        if (row) trigger.pick(chipAttrs({ kind: "document", path: row.path }))
      }}
    />
  )
}
