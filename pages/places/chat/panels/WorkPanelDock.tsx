import { useContext } from "react"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { WorkPanelsActiveContext } from "./WorkPanelsActiveContext.ts"

const DockRow = createLateComponent(async () => (await import("./DockRow.tsx")).DockRow)

/** In the title bar: the ways to the panels beside a work chat. */
export const WorkPanelDock = () => useContext(WorkPanelsActiveContext) && <DockRow />
