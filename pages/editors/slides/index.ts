import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"
import type { CanvaPresentationEditorProps } from "./CanvaPresentationEditor.tsx"

export {
  DeckDraft,
  type DeckDraftState,
  type DeckFile,
  type KeptDeck
} from "./session/DeckDraft.ts"

/** Most people never open a deck. */
export const LatePresentationEditor = createLateComponent<CanvaPresentationEditorProps>(
  async () => (await import("./CanvaPresentationEditor.tsx")).CanvaPresentationEditor,
  SivoLoaderCentered
)
