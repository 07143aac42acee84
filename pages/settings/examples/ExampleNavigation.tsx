/*
 * Gives examples a navigation that stands still at `/work`: push, replace and prefetch do nothing.
 */
import type { ReactNode } from "react"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../navigation/index.ts"

const stay = () => {}
const movement = { push: stay, replace: stay, prefetch: stay }
/**
 * The links are built on the same idle `movement`, so they have nothing else to move with.
 */
const actions = { ...movement, ...createAppLinks(movement) }
const store = createAppNavigationLocationStore({ pathname: "/work", queryString: "" })

/** The settings lead to pages, of which there are none here. */
export const ExampleNavigation = ({ children }: { readonly children: ReactNode }) => (
  <AppNavigationProvider store={store} actions={actions}>
    {children}
  </AppNavigationProvider>
)
