import { useEffect, useEffectEvent, useRef } from "react"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"

interface ReplaceRedirectProps {
  readonly hrefFor: (queryString: string) => string
}

/** Leads on once, and leaves no way back to here. */
export function ReplaceRedirect({ hrefFor }: ReplaceRedirectProps): null {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const hasLedOn = useRef(false)
  const leadOn = useEffectEvent(() => replace(hrefFor(getLocation().queryString)))
  useEffect(() => {
    if (hasLedOn.current) return
    hasLedOn.current = true
    leadOn()
  }, [])
  return null
}
