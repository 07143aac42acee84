import type { LoadSystemFont } from "#engines/presentation/index.ts"
import { SYSTEM_FONTS_PATH } from "#shared/records/presentations/index.ts"

/** The main process finds the file and answers on the app's own origin. */
export const loadSystemFont: LoadSystemFont = async (script, style) => {
  const response = await fetch(`${SYSTEM_FONTS_PATH}${script}/${style}`)
  return response.ok ? await response.arrayBuffer() : null
}
