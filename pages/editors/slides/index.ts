import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"
import type { CanvaPresentationEditorProps } from "./CanvaPresentationEditor.tsx"

export type {
  CanvaPresentationEditorProps,
  PresentationEditorHandle
} from "./CanvaPresentationEditor.tsx"
export type { DeckSave, StoreDeck } from "./session/useDeckAutosave.ts"

/** Most people never open a deck. */
export const LatePresentationEditor = createLateComponent<CanvaPresentationEditorProps>(
  async () => (await import("./CanvaPresentationEditor.tsx")).CanvaPresentationEditor,
  SivoLoaderCentered
)
