/*
 * Asks for the user's two rights and passes them on, so that the switcher itself needs no
 * permission queries.
 */
import { AppSwitcherWithAccess, type AppSwitcherProps } from "./AppSwitcherWithAccess.tsx"
import { useCanAccessAdmin, useCanAccessAiKelmor } from "./useAppAccess.ts"

export function AppSwitcherContainer(props: AppSwitcherProps) {
  const access = { admin: useCanAccessAdmin(), kelmor: useCanAccessAiKelmor() }
  return <AppSwitcherWithAccess {...props} access={access} />
}
