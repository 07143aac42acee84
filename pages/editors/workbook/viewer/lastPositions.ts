import { keepForAccount } from "../../../service/account-change/index.ts"
import type { GridPosition } from "../mount/MountedSpreadsheet.ts"

/** Where workbooks were left, by their ids: each opens there again, and so does its next version. */
export const lastPositions = new Map<string, GridPosition>()
keepForAccount({ reset: () => lastPositions.clear() })
