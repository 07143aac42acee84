import type { ComponentType, ReactNode } from "react"
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { Access } from "../../service/account/index.ts"

/** What a search can be narrowed to. */
export interface PaletteScope {
  /** As in its texts: `search_in.NAME`. */
  readonly name: string
  /** Typed first, it searches here alone. */
  readonly prefix: string
  /** The same by keys. */
  readonly command?: SivoKeybinding
}

/** A kind of things that the palette finds besides commands. Its `name` is that of its rows, too. */
export interface PaletteSource extends PaletteScope {
  /** Without it, everybody has it. */
  readonly isOffered?: (access: Access) => boolean
  /** The rows come as they are to be shown: titles are not all that was searched. */
  readonly isRanked?: boolean
  /** All that a search finds here, in a list of its own. */
  readonly Page: ComponentType<SourceProps>
  /** Searches here together with all others. */
  readonly Search: ComponentType<SearchProps>
  /** What else can be done with the chosen row: a hint in the footer, and its keys. */
  readonly RowAction?: ComponentType<RowActionProps>
}

export interface SourceProps {
  readonly search: string
  /** Whose chats are found and begun. */
  readonly productType: ProductType
  /** Closes the palette and goes there. */
  readonly onOpen: (href: string) => void
}

export interface SearchProps extends SourceProps {
  readonly children: (found: FoundInSource) => ReactNode
}

export interface FoundInSource {
  /** Something is called so, and does not only have the letters. */
  readonly isNamed: boolean
  /** More may still come. */
  readonly isSearching?: boolean
  /** The first few rows. */
  readonly draw: (options: DrawOptions) => ReactNode
}

interface DrawOptions {
  /** Nothing anywhere is called so: rows count that only have the letters. */
  readonly takesScattered: boolean
  readonly onSeeAll: () => void
}

export interface RowActionProps {
  /** The value of the chosen row. */
  readonly selected: string
  readonly onOpen: (href: string) => void
}
