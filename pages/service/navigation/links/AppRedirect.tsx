import { useEffect } from "react"
import { useAppNavigationContext } from "../AppNavigationProvider.tsx"

/** Puts another address in the place of this one. */
export function AppRedirect({ href }: { readonly href: string }) {
  const { actions } = useAppNavigationContext()
  useEffect(() => actions.replace(href), [actions, href])
  return null
}
