import { createContext } from "react"

/** What a list tells its rows. */
export interface ListLook {
  /** While the list loads, every piece of it draws its placeholder. */
  readonly isSkeleton: boolean
  readonly hasSeparators: boolean
}

export const ListContext = createContext<ListLook>({ isSkeleton: false, hasSeparators: true })
