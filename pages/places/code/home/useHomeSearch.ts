import { useMemo } from "react"
import { codeRoutes, useAppNavigationSelector } from "../../../service/navigation/index.ts"

export interface HomeSearch {
  readonly get: (name: string) => string | null
  /** The home's address once this was taken from it. */
  readonly hrefWithout: (name: string) => string
}

/** What the address asks of the home. While the app is on its way to another page, nothing. */
export function useHomeSearch(): HomeSearch {
  const home = codeRoutes.home()
  const query = useAppNavigationSelector(({ pathname, queryString }) =>
    pathname === home ? queryString : ""
  )
  return useMemo(() => {
    const search = new URLSearchParams(query)
    return {
      get: (name) => search.get(name),
      hrefWithout(name) {
        const others = new URLSearchParams(search)
        others.delete(name)
        return others.size > 0 ? `${home}?${others}` : home
      }
    }
  }, [home, query])
}
