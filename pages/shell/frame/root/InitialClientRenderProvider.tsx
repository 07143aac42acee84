import { createContext, useContext, useEffect, useState, type ReactNode } from "react"

const InitialClientRenderContext = createContext(false)

/** True until the page has been painted once: what comes with it need not move in. */
export const useIsInitialClientRender = (): boolean => useContext(InitialClientRenderContext)

export function InitialClientRenderProvider({ children }: { readonly children: ReactNode }) {
  const [isInitial, setIsInitial] = useState(true)
  useEffect(() => {
    const frame = requestAnimationFrame(() => setIsInitial(false))
    return () => cancelAnimationFrame(frame)
  }, [])
  return <InitialClientRenderContext value={isInitial}>{children}</InitialClientRenderContext>
}
