import { useEffect, useEffectEvent } from "react"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useHomeSearch } from "./useHomeSearch.ts"

/** A link can ask something of the home. It asks once: a later visit of the page does not. */
export function useHomeRequest(param: string, onRequest: () => void): void {
  const { replace } = useAppNavigationActions()
  const search = useHomeSearch()
  const token = search.get(param)
  const take = useEffectEvent(() => {
    replace(search.hrefWithout(param))
    onRequest()
  })
  useEffect(() => {
    if (token) take()
  }, [token])
}
