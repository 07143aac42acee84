/*
 * Puts the mobile sidebar toggle above whatever connections page it is given.
 */
import type { ReactNode } from "react"
import { MobileSidebarToggleBar, SurfaceLayout } from "../../service/routes/index.ts"

export const ConnectionsLayout = ({ children }: { readonly children: ReactNode }) => (
  <SurfaceLayout>
    <MobileSidebarToggleBar />
    {children}
  </SurfaceLayout>
)
