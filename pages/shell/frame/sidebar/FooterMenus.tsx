import { AppAccountMenu } from "../account-switch/AppAccountMenu.tsx"
import { AppSwitcherContainer } from "../app-switcher/AppSwitcherContainer.tsx"

/** The ways out of the place where the person is. */
export function FooterMenus() {
  return (
    <>
      <AppAccountMenu />
      <AppSwitcherContainer />
    </>
  )
}
