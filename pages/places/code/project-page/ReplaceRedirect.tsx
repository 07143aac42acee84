import { useEffect, useEffectEvent, useRef } from "react"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"

interface ReplaceRedirectProps {
  /** What has to be done before. */
  readonly prepare: () => Promise<void>
  readonly hrefFor: (queryString: string) => string
}

/** Leads on once, and leaves no way back to here. */
export function ReplaceRedirect({ prepare, hrefFor }: ReplaceRedirectProps): null {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const hasLedOn = useRef(false)
  const leadOn = useEffectEvent(async () => {
    await prepare()
    replace(hrefFor(getLocation().queryString))
  })
  useEffect(() => {
    if (hasLedOn.current) return
    hasLedOn.current = true
    void leadOn()
  }, [])
  return null
}
