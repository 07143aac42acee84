import type { FontOptions } from "../fonts/createPresentationRenderOptions.ts"
import {
  createOpentypeSetupFromBuffers,
  type OpentypeSetup
} from "../fonts/registry/createOpentypeSetup.ts"

/** Fonts of the system that the program runs on. Only some hosts can give them. */
export type LoadSystemFonts = (options: FontOptions) => Promise<OpentypeSetup | null>

/** The fonts that the options bring, be it none, else those of the system. Null without any. */
export async function createOpentypeSetup(
  options: FontOptions = {},
  loadSystemFonts?: LoadSystemFonts
): Promise<OpentypeSetup | null> {
  if (options.fonts) return await createOpentypeSetupFromBuffers(options.fonts, options.fontMapping)
  return (await loadSystemFonts?.(options)) ?? null
}
