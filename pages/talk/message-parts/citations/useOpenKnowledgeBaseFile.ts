import { getKnowledgeHref, toKnowledgeRoutePath } from "../../../parts/knowledge/index.ts"
import { useOptionalAppNavigation } from "../../../service/navigation/index.ts"
import {
  useReferencesPanel,
  type KnowledgeBaseFile,
  type MessageData
} from "./ReferencesPanelContext.tsx"

/** Opens a document beside the chat, or on its own page where nothing has its place there. */
export function useOpenKnowledgeBaseFile(
  /** The answer that names it. */
  message: MessageData | null
): (file: KnowledgeBaseFile) => void {
  const panel = useReferencesPanel()
  const navigation = useOptionalAppNavigation()
  return (file) => {
    if (panel && message) {
      const { chatId, id, version } = message
      panel.setMessage({ chatId, id, version, file })
    } else navigation?.actions.push(getKnowledgeHref(toKnowledgeRoutePath(file.path), file.hash))
  }
}
