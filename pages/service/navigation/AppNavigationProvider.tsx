import {
  createContext,
  useContext,
  useMemo,
  type ComponentProps,
  type ComponentType,
  type ReactNode
} from "react"
import type { SivoButtonProps } from "../../base/design-system/index.ts"
import type { AppNavigationLocationStore } from "./locationStore.ts"

export interface AppLinkProps extends ComponentProps<"a"> {
  readonly href: string
}

export interface AppButtonLinkProps extends SivoButtonProps {
  readonly href: string
}

/** How the app moves. Addresses are its own: path, query and fragment. */
export interface AppNavigationActions {
  readonly push: (href: string) => void
  readonly replace: (href: string) => void
  /** Loads what the page there will need. */
  readonly prefetch: (href: string) => void
  readonly Link: ComponentType<AppLinkProps>
  readonly ButtonLink: ComponentType<AppButtonLinkProps>
}

interface AppNavigation {
  readonly store: AppNavigationLocationStore
  readonly actions: AppNavigationActions
}

const AppNavigationContext = createContext<AppNavigation | null>(null)

export interface AppNavigationProviderProps extends AppNavigation {
  readonly children?: ReactNode
}

/** Stands once around all pages: only what mounts it knows the router. */
export function AppNavigationProvider({ store, actions, children }: AppNavigationProviderProps) {
  const navigation = useMemo(() => ({ store, actions }), [store, actions])
  return <AppNavigationContext value={navigation}>{children}</AppNavigationContext>
}

/** Null where there are no pages to go to, such as around a single message. */
export const useOptionalAppNavigation = (): AppNavigation | null => useContext(AppNavigationContext)

export function useAppNavigationContext(): AppNavigation {
  const navigation = useOptionalAppNavigation()
  if (!navigation) throw new Error("App navigation must be used within an AppNavigationProvider")
  return navigation
}
