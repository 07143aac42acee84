import { AppAccountMenu } from "../account-switch/AppAccountMenu.tsx"
import { AppSwitcherContainer } from "../app-switcher/AppSwitcherContainer.tsx"
import { useAreaKeys } from "../window-chrome/useAreaKeys.ts"

/** The ways out of the place where the person is. */
export function FooterMenus() {
  // Here, as it comes once the window is drawn.
  useAreaKeys()
  return (
    <>
      <AppAccountMenu />
      <AppSwitcherContainer />
    </>
  )
}
