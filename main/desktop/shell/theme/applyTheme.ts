import type { App } from "#desktop-shell"
import { themeSourceStore } from "#shared/desktop/shell/theme.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"

/** Gives all pages, and what the system draws around them, the look that the user has chosen. */
export function applyTheme(
  { appearance }: App,
  { getLocalSyncedStore }: LocalSyncedStoreRuntime
): void {
  const theme = getLocalSyncedStore(themeSourceStore)
  const apply = (): void => appearance.setTheme(theme.getItem())
  apply()
  theme.subscribe(apply)
}
