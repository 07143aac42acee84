import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"
import type { CanvaPresentationEditorProps } from "./CanvaPresentationEditor.tsx"

export type { DeckComments, SlideCommentAnchor } from "./comments/DeckComments.ts"
export { DeckDraft, type DeckFile } from "./session/DeckDraft.ts"
export type { KeptDeck } from "./session/KeptDeck.ts"
export type { PresentationAction } from "./session/PresentationAction.ts"

/** Most people never open a deck. */
export const LatePresentationEditor = createLateComponent<CanvaPresentationEditorProps>(
  async () => (await import("./CanvaPresentationEditor.tsx")).CanvaPresentationEditor,
  SivoLoaderCentered
)
