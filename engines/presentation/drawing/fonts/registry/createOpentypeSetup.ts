/*
 * Turns font files into a measurer and a resolver that share one map of faces by name. The order
 * of the files counts: the first face becomes the last resort, and between equal claims the
 * earlier one keeps a name. Faces must be in the map before text is split, because splitByFace
 * remembers its fallbacks per map.
 */
import { parseFontBufferCached, tryLoadOpentype } from "../files/fontParser.ts"
import type { FontMapping } from "../FontMapping.ts"
import { buildReverseMapping, createFontMapping } from "../names/fontMappings.ts"
import type { PresentationFontFace } from "../PresentationFontFace.ts"
import type { TextPathFontResolver } from "../TextPathFontResolver.ts"
import { DefaultTextPathFontResolver } from "./DefaultTextPathFontResolver.ts"
import { OpentypeTextMeasurer } from "./OpentypeTextMeasurer.ts"
import {
  createOpentypeSetupState,
  registerParsedFont,
  type OpentypeSetupState
} from "./registerFonts.ts"

export interface OpentypeSetup {
  readonly measurer: OpentypeTextMeasurer
  readonly fontResolver: TextPathFontResolver
}

/** Null without fonts, or where nothing can read them. What is no font is passed over. */
export async function createOpentypeSetupFromBuffers(
  fontBuffers: readonly PresentationFontFace[],
  fontMapping?: FontMapping
): Promise<OpentypeSetup | null> {
  if (fontBuffers.length === 0) return null
  const parser = await tryLoadOpentype()
  if (!parser) return null
  const mapping = createFontMapping(fontMapping)
  // Made from the merged mapping, so that faces are registered under the names in the caller's
  // rows too.
  const reverseMap = buildReverseMapping(mapping)
  const state = createOpentypeSetupState()
  for (const { name, data } of fontBuffers) {
    for (const font of parseFontBufferCached(parser, data)) {
      // If a file holds several faces, all of them claim the given name and the first keeps it.
      registerParsedFont(font, reverseMap, state, name)
    }
  }
  return buildOpentypeSetupFromState(state, mapping)
}

export function buildOpentypeSetupFromState(
  state: OpentypeSetupState,
  fontMapping: FontMapping
): OpentypeSetup | null {
  const { fonts, firstFont } = state
  if (fonts.size === 0 && !firstFont) return null
  return {
    measurer: new OpentypeTextMeasurer(fonts, firstFont, fontMapping),
    fontResolver: new DefaultTextPathFontResolver(fonts, firstFont)
  }
}
