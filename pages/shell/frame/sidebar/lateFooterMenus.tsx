import {
  createLateComponent,
  IconApplications,
  SivoButton,
  sidebarMenuVariants
} from "../../../base/design-system/index.ts"
import { SignedInUser } from "../../../service/account/index.ts"

/** The window is drawn first: nobody has pressed a menu by then. */
export const FooterMenus = createLateComponent(
  async () => (await import("./FooterMenus.tsx")).FooterMenus,
  WaitingMenus
)

/** Looks like the menus, so that nothing moves when they come. */
function WaitingMenus() {
  return (
    <div inert className="contents">
      <div className={sidebarMenuVariants().base({ className: "min-w-0 flex-1 gap-2 ps-0.5" })}>
        <SignedInUser />
      </div>
      <SivoButton variant="ghost" mode="icon-only" icon={IconApplications} />
    </div>
  )
}
