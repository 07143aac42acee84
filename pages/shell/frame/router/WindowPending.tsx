import { SurfacePending } from "../../../service/routes/index.ts"

/** The whole window while it is not known what it will show. */
export function WindowPending() {
  return (
    <div className="flex h-dvh flex-col bg-desk pt-titlebar [--desktop-window-drag:drag]">
      <div className="flex min-h-0 flex-1 flex-col bg-default">
        <SurfacePending />
      </div>
    </div>
  )
}
