import { defineLocalSyncedStore } from "../synced-store/index.ts"

/** Size of ordinary text in pixels, for those who never chose another one. */
export const BASE_FONT_PX = 13
const [smallest, largest] = [10, 20]

/** The size of ordinary text in pixels, as the user wants it. */
export const fontSizeStore = defineLocalSyncedStore({
  key: "font-size",
  scopeKey: () => "app",
  defaultValue: BASE_FONT_PX,
  isValue: (stored): stored is number => Number.isFinite(stored)
})

/** The nearest size at which the pages can still be used. */
export function resolveFontSize(fontSize: number): number {
  return Math.min(largest, Math.max(smallest, fontSize))
}

/** The size that a typed number stands for: whole pixels, within reach. */
export function normalizeFontSize(fontSize: number): number {
  return Math.round(resolveFontSize(fontSize))
}
