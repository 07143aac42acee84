import { SivoAppShellLayout } from "../../../base/design-system/index.ts"
import { SurfacePending } from "../../../service/routes/index.ts"
import { sidebarCookies } from "../sidebar/sidebarCookies.ts"

/** The whole window while it is not known what it will show. The page lies where it will be then. */
export function WindowPending() {
  return (
    <div inert className="contents [--desktop-window-drag:drag]">
      <SivoAppShellLayout {...sidebarCookies}>
        <SurfacePending />
      </SivoAppShellLayout>
    </div>
  )
}
