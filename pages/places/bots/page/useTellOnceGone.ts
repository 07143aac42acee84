import { useCallback, useEffect, useRef } from "react"
import { toast, type SivoToastContent } from "../../../base/design-system/index.ts"

/** For a change that fails after its user has closed the place that would say so: then it stands over the page. */
export function useTellOnceGone(): (failure: SivoToastContent) => void {
  const isGone = useRef(false)
  useEffect(() => {
    isGone.current = false
    return () => {
      isGone.current = true
    }
  }, [])
  return useCallback((failure) => {
    if (isGone.current) toast.error(failure)
  }, [])
}
