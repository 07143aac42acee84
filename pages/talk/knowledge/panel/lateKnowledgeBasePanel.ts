/*
 * Reaches the panel through a dynamic import, so importing this module does not pull it in.
 */
import { createLateComponent } from "../../../base/design-system/index.ts"
import type { KnowledgeBasePanelProps } from "../../message-parts/index.ts"

export const KnowledgeBasePanel = createLateComponent<KnowledgeBasePanelProps>(
  async () => (await import("./KnowledgeBasePanel.tsx")).KnowledgeBasePanel
)
