import {
  createContext,
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactNode
} from "react"
import type { SubmitPayload } from "./SubmitPayload.ts"

/** Sends on the chat's behalf. Tells whether that was taken up. */
export type HandleSubmit = (payload: SubmitPayload) => Promise<boolean>

interface HandleSubmitSlot {
  readonly handleSubmit: HandleSubmit | null
  readonly setHandleSubmit: (handleSubmit: HandleSubmit) => void
}

const HandleSubmitContext = createContext<HandleSubmitSlot | null>(null)

/** Lets other parts of the page submit in the chat that stands inside. */
export function HandleSubmitProvider({ children }: { readonly children: ReactNode }) {
  const [handleSubmit, setHandler] = useState<HandleSubmit | null>(null)
  const slot = useMemo(
    () => ({
      handleSubmit,
      setHandleSubmit: (handler: HandleSubmit) => setHandler(() => handler)
    }),
    [handleSubmit]
  )
  return <HandleSubmitContext value={slot}>{children}</HandleSubmitContext>
}

/** Null until a chat has registered itself. */
export const useHandleSubmit = (): HandleSubmit | null =>
  useContext(HandleSubmitContext)?.handleSubmit ?? null

/** Registers how the chat sends. What is stored stays the same and calls the latest handler. */
export function useSetHandleSubmit({
  handleSubmit
}: {
  readonly handleSubmit: HandleSubmit
}): void {
  const latest = useRef(handleSubmit)
  useLayoutEffect(() => {
    latest.current = handleSubmit
  }, [handleSubmit])
  const stable = useCallback<HandleSubmit>((payload) => latest.current(payload), [])
  const setHandleSubmit = useContext(HandleSubmitContext)?.setHandleSubmit
  useEffect(() => setHandleSubmit?.(stable), [setHandleSubmit, stable])
}
