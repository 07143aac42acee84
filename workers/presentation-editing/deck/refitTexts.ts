/*
 * Collects the commands that fit the texts of one role to their boxes again, slide by slide.
 * Placeholders that can't be changed are passed over, and a fit equal to the one a text already
 * has is dropped, so unaffected texts yield no needless change.
 */
import type { EditorCommand } from "#engines/presentation/index.ts"
import type { IntentContext } from "../intents/IntentHandler.ts"
import { withFittedText } from "../intents/withFittedText.ts"
import { elementIdOf, isChangeable } from "../targets.ts"
import { findComputedShape } from "../viewSlide.ts"
import { type TextRole, PLACEHOLDER_TYPES } from "./restyleTemplates.ts"
import { placeholdersOf } from "./usedLayers.ts"

/** Texts of all slides that shrink to their boxes, or make them grow, and no longer fit as they are. */
export async function refitTexts(
  context: IntentContext,
  role: TextRole
): Promise<readonly EditorCommand[]> {
  const { document } = context
  const commands: EditorCommand[] = []
  for (const slide of document.slides) {
    const { partPath: slideId } = slide
    for (const text of placeholdersOf(slide, PLACEHOLDER_TYPES[role]).filter(isChangeable)) {
      const target = { slideId, elementId: elementIdOf(slideId, text) }
      const { properties } = findComputedShape(document, target)?.textBody ?? {}
      // A text without a written scale counts as full size with no line spacing taken away.
      const { fontScale = 1, lnSpcReduction = 0 } = properties ?? {}
      const fits = await withFittedText(context, target, [])
      // Only a frame command with a scale can be as before: 1 and 0 for an unscaled text is
      // dropped, while other kinds of commands are kept.
      const isAsBefore = (command: EditorCommand): boolean => {
        const autoFit = command.kind === "setTextFrame" ? command.frame.autoFit : undefined
        return (
          typeof autoFit === "object" &&
          autoFit.fontScale === fontScale &&
          autoFit.lnSpcReduction === lnSpcReduction
        )
      }
      commands.push(...fits.filter((command) => !isAsBefore(command)))
    }
  }
  return commands
}
