import type { EditorCommand, PptxSourceModel } from "#engines/presentation/index.ts"
import { isChangeable } from "../targets.ts"
import { restyleText, scaledSize, type TextRestyling } from "./restyleText.ts"
import { placeholdersOf, usedLayers } from "./usedLayers.ts"

export type TextRole = keyof typeof PLACEHOLDER_TYPES

export const PLACEHOLDER_TYPES = {
  title: ["title", "ctrTitle"],
  // One for any content has no type.
  body: ["body", "subTitle", "obj", undefined]
} as const

/** Titles are all of the first one. */
const LEVELS = { title: [1], body: [1, 2, 3, 4, 5, 6, 7, 8, 9] } as const
const USUAL_FONT_SIZE = 18

/**
 * How all titles look, or all other texts. A new size is that of the first level; what is smaller or larger in the
 * templates stays so.
 */
export function restyleTemplates(
  document: PptxSourceModel,
  role: TextRole,
  run: NonNullable<TextRestyling["run"]>
): readonly EditorCommand[] {
  const { masters, templateLayouts } = usedLayers(document)
  const commands: EditorCommand[] = []
  for (const master of masters) {
    const { handle, partPath, txStyles } = master
    const levels = txStyles?.[`${role}Style`]?.levels
    const sizeOf = (level: number): number =>
      levels?.[level - 1]?.defaultRunProperties?.fontSize ?? USUAL_FONT_SIZE
    const growth = run.fontSize === undefined ? 1 : run.fontSize / sizeOf(1)
    for (const level of LEVELS[role]) {
      const isScaled = run.fontSize !== undefined && level > 1
      const patch = isScaled ? { ...run, fontSize: scaledSize(sizeOf(level), growth) } : run
      commands.push({ kind: "updateTextStyle", handle, style: role, level, run: patch })
    }
    const layouts = templateLayouts.filter(({ masterPartPath }) => masterPartPath === partPath)
    const texts = [master, ...layouts].flatMap((one) =>
      placeholdersOf(one, PLACEHOLDER_TYPES[role])
    )
    for (const text of texts.filter(isChangeable)) {
      commands.push(...restyleText(text, { run, growth }))
    }
  }
  return commands
}
