/*
 * Fills the side panel with the sources of one answer, in a list that scrolls below a header. The
 * chosen article is kept here: an entry sets it, the dialog shows it, and closing sets it back to
 * null. The panel takes the focus once, when it mounts, so that Escape works without a click into
 * it.
 */
import { useEffect, useRef, useState } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { SivoScrollArea } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  ChatSidePanel,
  SidePanelHeader,
  useFocusOfOpener
} from "../../../parts/side-panel/index.ts"
import { sourceKey } from "../citations/getMessageSources.ts"
import { NewsArticleDialog } from "../citations/NewsArticleDialog.tsx"
import type { AggregatedReference } from "./aggregateReferences.ts"
import { ReferenceItem } from "./ReferenceItem.tsx"
import { useListedReferences } from "./useListedReferences.ts"

export interface ReferencesPanelContentProps {
  readonly message: ChatMessage
  readonly onClose: () => void
}

export function ReferencesPanelContent({ message, onClose }: ReferencesPanelContentProps) {
  const t = useTranslations("Chat.references")
  const references = useListedReferences(message)
  // Null while no article is open. The dialog's key is made from it, and a change of that key
  // mounts the dialog anew.
  const [article, setArticle] = useState<AggregatedReference | null>(null)
  // The element has a `tabIndex` of -1: `focus()` can reach it, but the Tab key does not stop
  // there.
  const panel = useRef<HTMLDivElement>(null)
  useFocusOfOpener()
  // Its keys are heard as soon as it opens.
  useEffect(() => panel.current?.focus({ preventScroll: true }), [])
  return (
    <ChatSidePanel label={t("title")}>
      <div
        ref={panel}
        tabIndex={-1}
        onKeyDown={(event) => {
          // Whatever inside has used Escape for itself prevents the default, and the panel then
          // stays open. The article dialog is a sibling of this element, not a child, so its keys
          // do not bubble through here.
          if (event.key !== "Escape" || event.defaultPrevented) return
          // Marks the key as used for handlers further out, by the same sign that is checked
          // above.
          event.preventDefault()
          onClose()
        }}
        className="flex min-h-0 flex-1 flex-col outline-none"
      >
        <SidePanelHeader title={t("title")} closeLabel={t("close")} onClose={onClose} />
        <SivoScrollArea
          // The sources of another answer begin at their top.
          key={`${message.id} ${message.version}`}
          className="min-h-0 flex-1"
        >
          <ol aria-label={t("title")} className="flex flex-col gap-5 px-5 pt-1 pb-6 text-ui-sm">
            {references.map((reference) => (
              <ReferenceItem
                key={sourceKey(reference)}
                reference={reference}
                message={message}
                onOpenArticle={setArticle}
              />
            ))}
          </ol>
        </SivoScrollArea>
      </div>
      <NewsArticleDialog
        key={article && sourceKey(article)}
        reference={article}
        message={message}
        onClose={() => setArticle(null)}
      />
    </ChatSidePanel>
  )
}
