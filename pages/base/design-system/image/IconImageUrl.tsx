import { createContext, useContext, type ReactNode } from "react"

/** Gives the address under which the page can load an icon that the service names. */
export type IconImageUrlResolver = (url: string) => string

const IconImageUrlContext = createContext<IconImageUrlResolver>((url) => url)

export interface IconImageUrlProviderProps {
  readonly resolve: IconImageUrlResolver
  readonly children?: ReactNode
}

export function IconImageUrlProvider({ resolve, children }: IconImageUrlProviderProps) {
  return <IconImageUrlContext value={resolve}>{children}</IconImageUrlContext>
}

export const useIconImageUrl = (): IconImageUrlResolver => useContext(IconImageUrlContext)
