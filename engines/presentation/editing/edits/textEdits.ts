import type { EditTraitsOf, OfHandle } from "./SourceEdit.ts"

/** Edits of texts. Their handles name a paragraph or a run. */
export interface TextEdits {
  readonly replaceTextRunPlainText: OfHandle & { readonly text: string }
}

export const textEditTraits: EditTraitsOf<TextEdits> = {
  replaceTextRunPlainText: {
    dirties: ({ handle }) => [handle.partPath],
    merge: (_earlier, later) => later
  }
}
