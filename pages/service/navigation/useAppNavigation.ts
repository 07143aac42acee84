import { useMemo, useSyncExternalStore } from "react"
import { useAppNavigationContext, type AppNavigationActions } from "./AppNavigationProvider.tsx"
import type { AppNavigationLocation } from "./locationStore.ts"

/** How to move, and where the app is. Draws again with each change of address. */
export function useAppNavigation(): AppNavigationActions & AppNavigationLocation {
  const { actions } = useAppNavigationContext()
  const location = useAppNavigationSelector(whole)
  return useMemo(() => ({ ...actions, ...location }), [actions, location])
}

/** How to move, for those that do not show where the app is. */
export const useAppNavigationActions = (): AppNavigationActions => useAppNavigationContext().actions

/** One thing of the address; draws again only when that changes. */
export function useAppNavigationSelector<Selected>(
  selector: (location: AppNavigationLocation) => Selected
): Selected {
  const { store } = useAppNavigationContext()
  const select = () => selector(store.getState())
  return useSyncExternalStore(store.subscribe, select, select)
}

/** Reads where the app is at the moment of the call, for what happens later. */
export const useAppNavigationLocationGetter = (): (() => AppNavigationLocation) =>
  useAppNavigationContext().store.getState

const whole = (location: AppNavigationLocation): AppNavigationLocation => location
