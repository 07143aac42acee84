/*
 * Turns changes that concern the whole deck into engine commands: background, slide numbers, text
 * style and the restoring of parts. Slide numbers and text style work in two passes, where the
 * second is worked out on a document that the first pass's commands have already been run on.
 * Their commands must therefore be applied in the order they are returned.
 */
import { type EditorCommand, runCommands } from "#engines/presentation/index.ts"
import { refitTexts } from "../deck/refitTexts.ts"
import { restyleTemplates } from "../deck/restyleTemplates.ts"
import { USUAL_POSITION } from "../deck/slideNumberPlaces.ts"
import {
  hasSlideNumbers,
  hideSlideNumbers,
  restyleSlideNumbers,
  showSlideNumbers
} from "../deck/slideNumbers.ts"
import { type Layer, usedLayers } from "../deck/usedLayers.ts"
import { withoutAbsent } from "./formatText.ts"
import type { IntentHandlers } from "./IntentHandler.ts"
import { backgroundCommand } from "./pictureHandlers.ts"

type DeckKind = "deck.background" | "deck.slideNumbers" | "deck.textStyle" | "history.restore"

export const deckHandlers: IntentHandlers<DeckKind> = {
  "deck.background"({ document }, { background }) {
    // Each slide goes back to what its layout has.
    if (background.kind === "none") return clearOwn(document.slides)
    // The masters get the background, and layouts and slides lose their own, which would otherwise
    // hide it.
    const { masters, templateLayouts } = usedLayers(document)
    return [
      ...masters.map(({ handle }) => backgroundCommand(handle, background)),
      ...clearOwn([...templateLayouts, ...document.slides])
    ]
  },
  "deck.slideNumbers"({ document }, { isShown, position: chosen, format }) {
    // Numbers shown for the first time need a place. If some exist and no position is chosen, it
    // stays undefined and they keep theirs.
    const isFirst = isShown === true && !hasSlideNumbers(document)
    const position = chosen ?? (isFirst ? USUAL_POSITION : undefined)
    const shown = [
      ...(isShown === true ? showSlideNumbers(document, position) : []),
      ...(isShown === false ? hideSlideNumbers(document) : [])
    ]
    // With neither a place nor a format there is nothing to restyle.
    if (position === undefined && !format) return shown
    const run = withoutAbsent(format ?? {})
    return [...shown, ...restyleSlideNumbers(runCommands(document, shown), position, run)]
  },
  async "deck.textStyle"(context, { role, format }) {
    const commands = restyleTemplates(context.document, role, withoutAbsent(format))
    // Texts are refitted against the new style, not the old one.
    const document = runCommands(context.document, commands)
    return [...commands, ...(await refitTexts({ ...context, document }, role))]
  },
  "history.restore": (_context, { parts, gone }) => [{ kind: "restoreParts", parts, gone }]
}

const clearOwn = (layers: readonly Layer[]): readonly EditorCommand[] =>
  layers
    .filter(({ background }) => background)
    .map(({ handle }) => ({ kind: "clearBackground", handle }))
