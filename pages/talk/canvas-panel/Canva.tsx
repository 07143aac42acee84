import { createLateComponent } from "../../base/design-system/index.ts"
import { LateMarkdownEditor } from "../../editors/markdown-editor/index.ts"
import { useCanvaVersions } from "../chat-data/index.ts"
import { useTalkHost } from "../host/index.ts"
import { useCanvaContext } from "../open-canvas/index.ts"
import type { CanvaPanelProps } from "./CanvaPanel.tsx"
import { useKeptCanvases } from "./drafts/useKeptCanvases.ts"
import { CanvaSkeleton } from "./frame/CanvaSkeleton.tsx"

const CanvaPanel = createLateComponent<CanvaPanelProps>(async () => {
  // Most documents are texts: the panel comes with their editor, and not empty before it.
  const [{ CanvaPanel }] = await Promise.all([
    import("./CanvaPanel.tsx"),
    LateMarkdownEditor.preload()
  ])
  return CanvaPanel
}, CanvaSkeleton)

/** The document that is open beside a chat, if there is one. */
export function Canva() {
  const { openCanva } = useCanvaContext()
  const { chatId, isReadOnly } = useTalkHost()
  const versions = useCanvaVersions(chatId)
  useKeptCanvases(isReadOnly ? null : chatId, versions)
  return openCanva && <CanvaPanel opened={openCanva} versions={versions} canEdit={!isReadOnly} />
}
