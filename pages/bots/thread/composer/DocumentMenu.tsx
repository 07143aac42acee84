import { useState } from "react"
import { SivoDocumentIcon } from "../../../base/design-system/index.ts"
import {
  ComposerMentionMenu,
  useMentionTrigger,
  type MentionTrigger
} from "../../../talk/composer/index.ts"
import { toFileNameParts } from "../../documents/index.ts"
import { chipAttrs } from "../chips/composerContent.ts"
import { documentsOfThread, matchingDocuments } from "../chips/matchingDocuments.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"
import { useThreadCopy } from "../words/useThreadCopy.ts"

interface DocumentMenuProps {
  readonly stream: BotThreadStream | null
}

/** Behind "@": documents that the message is about. */
export function DocumentMenu({ stream }: DocumentMenuProps) {
  const trigger = useMentionTrigger()
  return trigger && <DocumentRows trigger={trigger} stream={stream} />
}

function DocumentRows({
  trigger,
  stream
}: DocumentMenuProps & { readonly trigger: MentionTrigger }) {
  const copy = useThreadCopy()
  const [listing] = useState(() => documentsOfThread(stream))
  const rows = matchingDocuments(listing, trigger.query)
  return (
    <ComposerMentionMenu
      trigger={trigger}
      label={copy.chip.documents}
      rows={rows.map(({ path }) => {
        const { fileName, folder } = toFileNameParts(path)
        return {
          key: path,
          icon: <SivoDocumentIcon name={fileName} />,
          label: fileName,
          meta: folder
        }
      })}
      emptyText={null}
      onPick={(place) => {
        const row = rows[place]
        if (row) trigger.pick(chipAttrs({ kind: "document", path: row.path }))
      }}
    />
  )
}
