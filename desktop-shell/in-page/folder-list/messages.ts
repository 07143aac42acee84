/** What the dialog says in which people choose a folder. */
export interface FolderTexts {
  readonly choose: string
  readonly cancel: string
  readonly newFolder: string
  readonly create: string
  readonly parentFolder: string
  readonly cannotOpen: string
  readonly cannotCreate: string
}

export interface FolderListDrawing {
  readonly title: string
  readonly texts: FolderTexts
  /** The app's own style sheet, see look.css. */
  readonly style: string
}

export interface FolderListing {
  readonly path: string
  /** Of the folders inside. */
  readonly names: readonly string[]
  /** Why the last step led nowhere. */
  readonly problem: "cannotOpen" | "cannotCreate" | null
}

/** What the user wants next. A name is that of a folder inside the shown one. */
export type FolderStep =
  | { readonly type: "open" | "make"; readonly name: string }
  | { readonly type: "leave" }
  | { readonly type: "cancel" }
  /** Null chooses the shown folder itself. */
  | { readonly type: "choose"; readonly name: string | null }
