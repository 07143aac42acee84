import { useEffect, useEffectEvent } from "react"
import {
  NEW_SESSION_SELECT_PROJECT_PARAM,
  useAppNavigationActions
} from "../../../service/navigation/index.ts"
import { useHomeSearch } from "./useHomeSearch.ts"

export interface ClearPendingSelectProjectParamProps {
  /** Shows the projects. */
  readonly onRequest: () => void
}

/** A link can ask the home to have a project chosen. It asks once: a later visit of the page does not. */
export function ClearPendingSelectProjectParam({ onRequest }: ClearPendingSelectProjectParamProps) {
  const { replace } = useAppNavigationActions()
  const search = useHomeSearch()
  const token = search.get(NEW_SESSION_SELECT_PROJECT_PARAM)
  const take = useEffectEvent(() => {
    replace(search.hrefWithout(NEW_SESSION_SELECT_PROJECT_PARAM))
    onRequest()
  })
  useEffect(() => {
    if (token) take()
  }, [token])
  return null
}
