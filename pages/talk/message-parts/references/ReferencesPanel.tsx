import { createLateComponent } from "../../../base/design-system/index.ts"
import { useTalkHost } from "../../host/index.ts"
import type { ReferencesPanelContentProps } from "./ReferencesPanelContent.tsx"
import { useReferencesPanel } from "./ReferencesPanelContext.tsx"

const ReferencesPanelContent = createLateComponent<ReferencesPanelContentProps>(
  async () => (await import("./ReferencesPanelContent.tsx")).ReferencesPanelContent
)

/** The sources of one answer, beside the chat. Nothing while nobody has asked for them. */
export function ReferencesPanel() {
  const { messages } = useTalkHost()
  const panel = useReferencesPanel()
  const shown = panel?.message
  // Another version of the answer may have taken its place.
  const message = messages.find(({ id, version }) => id === shown?.id && version === shown.version)
  if (!panel || !message) return null
  return <ReferencesPanelContent message={message} onClose={() => panel.setMessage(null)} />
}
