import {
  renderQueryString,
  unstable_createAdapterProvider as createAdapterProvider,
  type unstable_AdapterInterface as AdapterInterface
} from "nuqs/adapters/custom"
import { useMemo, useState, type ReactNode } from "react"
import { useAppNavigation, useAppNavigationLocationGetter } from "../navigation/index.ts"

const Provider = createAdapterProvider(useAppAddress)

/** Keeps state in the query of the app's address, for pages that don't know its router. */
export const AppSearchParams = ({ children }: { readonly children: ReactNode }) => (
  <Provider>{children}</Provider>
)

function useAppAddress(): AdapterInterface {
  const { pathname, queryString, push, replace } = useAppNavigation()
  const getLocation = useAppNavigationLocationGetter()
  // The address may be that of the next page already, while this one is still there.
  const [own, setOwn] = useState({ pathname, queryString })
  if (pathname === own.pathname && queryString !== own.queryString) {
    setOwn({ pathname, queryString })
  }
  const searchParams = useMemo(() => new URLSearchParams(own.queryString), [own.queryString])
  return {
    searchParams,
    getSearchParamsSnapshot: () => new URLSearchParams(getLocation().queryString),
    updateUrl(search, { history }) {
      if (getLocation().pathname !== own.pathname) return
      const move = history === "push" ? push : replace
      move(`${own.pathname}${renderQueryString(search)}`)
    }
  }
}
