import type { DependencyIdentifier, Injector } from "@univerjs/core"
import { IRenderManagerService } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"

/** A service of the grid that the facade doesn't hand out. */
export const getGridService = <Service>(
  facade: object,
  token: DependencyIdentifier<Service>
): Service => (Reflect.get(facade, "_injector") as Injector).get(token)

/** What draws a workbook. Null before it is there. */
export const getRenderUnit = (workbook: FWorkbook) =>
  getGridService(workbook, IRenderManagerService).getRenderUnitById(workbook.getId())
