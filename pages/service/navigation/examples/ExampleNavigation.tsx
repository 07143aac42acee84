import { useState, type ReactNode } from "react"
import { AppNavigationProvider } from "../AppNavigationProvider.tsx"
import { createAppLinks } from "../links/createAppLinks.tsx"
import { createAppNavigationLocationStore } from "../locationStore.ts"

export interface ExampleNavigationProps {
  readonly pathname?: string
  readonly queryString?: string
  /** Hears where the pages lead. They stay all the same. */
  readonly onMove?: ((href: string) => void) | undefined
  readonly children: ReactNode
}

/** For pages that lead to others, of which there are none here. */
export function ExampleNavigation({
  pathname = "/work",
  queryString = "",
  onMove,
  children
}: ExampleNavigationProps) {
  const [{ store, actions }] = useState(() => {
    const move = (href: string): void => onMove?.(href)
    const movement = { push: move, replace: move, prefetch: () => {} }
    return {
      store: createAppNavigationLocationStore({ pathname, queryString }),
      actions: { ...movement, ...createAppLinks(movement) }
    }
  })
  return (
    <AppNavigationProvider store={store} actions={actions}>
      {children}
    </AppNavigationProvider>
  )
}
