import type { ComponentType } from "react"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { useReferencesPanel, type KnowledgeBaseFile } from "../citations/ReferencesPanelContext.tsx"
import type { ReferencesPanelContentProps } from "./ReferencesPanelContent.tsx"

export interface KnowledgeBasePanelProps {
  readonly file: KnowledgeBaseFile
  readonly onOpen: (file: KnowledgeBaseFile) => void
  readonly onClose: () => void
}

interface ReferencesPanelProps {
  /** Shows a document of the knowledge. */
  readonly KnowledgeBasePanel: ComponentType<KnowledgeBasePanelProps>
}

const ReferencesPanelContent = createLateComponent<ReferencesPanelContentProps>(
  async () => (await import("./ReferencesPanelContent.tsx")).ReferencesPanelContent
)

/** The sources of one answer, beside the chat. Nothing while nobody has asked for them. */
export function ReferencesPanel({ KnowledgeBasePanel }: ReferencesPanelProps) {
  const { messages } = useTalkHost()
  const panel = useReferencesPanel()
  const shown = panel?.message
  // Another version of the answer may have taken its place.
  const message = messages.find(({ id, version }) => id === shown?.id && version === shown.version)
  if (!panel || !shown || !message) return null
  const onClose = (): void => panel.setMessage(null)
  return shown.file ? (
    <KnowledgeBasePanel
      file={shown.file}
      onOpen={(file) => panel.setMessage({ ...shown, file })}
      onClose={onClose}
    />
  ) : (
    <ReferencesPanelContent message={message} onClose={onClose} />
  )
}
