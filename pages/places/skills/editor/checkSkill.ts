/*
 * Checks a skill's values against the limits and against the other skills, and returns the
 * problems as translated texts. Nothing is thrown and nothing is changed, so the editor can run it
 * on every render and decide for itself when to show what. `isSavable` then reads the result: one
 * text anywhere is enough to prevent saving.
 */
import {
  MAX_SKILL_ASSET_BYTES,
  MAX_SKILL_ASSET_COUNT,
  MAX_SKILL_DESCRIPTION_LENGTH,
  MAX_SKILL_TITLE_LENGTH
} from "#shared/records/skills/limits.ts"
import type { Skill } from "#shared/service/skills.ts"
import {
  getOversizedSkillAssetPaths,
  getSkillAssetsSizeErrorMessage,
  isEditableSkillAssetName,
  isHiddenSkillImportPath,
  isSkillAssetSizeOverLimit
} from "../files/skillAssets.ts"
import {
  getSkillBodyValidationErrorMessage,
  validateSkillBodyContent,
  type TranslateSkillEditor
} from "../files/skillBody.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import { getDuplicateSkillName } from "../overview/skillNames.ts"

/** What keeps a skill from being saved, in words. */
export interface SkillProblems {
  readonly title?: string | undefined
  readonly description?: string | undefined
  /** Of SKILL.md. */
  readonly body?: string | undefined
  /** Of the files beside it. */
  readonly assets: readonly string[]
  /**
   * For marking files in the tree. Each cause of an entry here also puts a text into `assets`, so
   * `isSavable` need not look at these.
   */
  readonly invalidAssetPaths: readonly string[]
}

export interface SkillCheck {
  readonly values: SkillFormValues
  /** As it was saved last. */
  readonly saved: SkillFormValues
  /** Null for a new skill. */
  readonly skillId: string | null
  /**
   * May include the skill itself, which `skillId` tells apart when names are compared.
   */
  readonly skills: readonly Skill[]
  readonly t: TranslateSkillEditor
}

export const isSavable = ({ title, description, body, assets }: SkillProblems): boolean =>
  !title && !description && !body && assets.length === 0

export function checkSkill(check: SkillCheck): SkillProblems {
  const { values, saved, t } = check
  const { description, body, assets } = values
  const misnamedPaths = Object.keys(assets).filter(
    // Whoever imported the skill again would miss them. Those that are there already may stay.
    (path) =>
      !Object.hasOwn(saved.assets, path) &&
      (isHiddenSkillImportPath(path) || !isEditableSkillAssetName(path))
  )
  // Kept in a variable because it decides twice: as a text below, and on whether the oversized
  // files are marked.
  const sizeProblem = getSkillAssetsSizeErrorMessage(t, assets)
  // Entries without a problem are false or undefined and are filtered out below. Exactly
  // `MAX_SKILL_ASSET_COUNT` files are still allowed.
  const assetProblems = [
    sizeProblem,
    Object.keys(assets).length > MAX_SKILL_ASSET_COUNT &&
      t("fields.assets.errors.max_count", { max: MAX_SKILL_ASSET_COUNT }),
    misnamedPaths.length > 0 && t("fields.assets.errors.names", { paths: misnamedPaths.join(", ") })
  ]
  return {
    title: findTitleProblem(check),
    description:
      description.trim().length > MAX_SKILL_DESCRIPTION_LENGTH
        ? t("fields.description.errors.max_length", { max: MAX_SKILL_DESCRIPTION_LENGTH })
        : undefined,
    body: findBodyProblem(body, t),
    assets: assetProblems.filter((problem) => typeof problem === "string"),
    invalidAssetPaths: sizeProblem
      ? [...getOversizedSkillAssetPaths(assets), ...misnamedPaths]
      : misnamedPaths
  }
}

/**
 * Gives one problem at a time: the size is looked at only once the content is valid. The limit is
 * kept in bytes and told in KiB, so 2048 bytes would read as 2.
 */
function findBodyProblem(body: string, t: TranslateSkillEditor): string | undefined {
  const error = validateSkillBodyContent(body)
  if (error) return getSkillBodyValidationErrorMessage(error, t)
  return isSkillAssetSizeOverLimit(body)
    ? t("fields.body.errors.max_file_size", { maxKiB: MAX_SKILL_ASSET_BYTES / 1024 })
    : undefined
}

/**
 * The first problem found wins, and the order matters. An unchanged title skips the search for
 * duplicates but not the checks for emptiness and length. Spaces around it do not count: " Notes "
 * is compared as "Notes".
 */
function findTitleProblem({ values, saved, skillId, skills, t }: SkillCheck): string | undefined {
  const title = values.title.trim()
  if (!title) return t("fields.title.errors.required")
  if (title.length > MAX_SKILL_TITLE_LENGTH) {
    return t("fields.title.errors.max_length", { max: MAX_SKILL_TITLE_LENGTH })
  }
  // Two that had one name before can still be changed.
  if (title === saved.title) return undefined
  // Passing the skill's own id keeps it from being reported as its own duplicate.
  const namesake = getDuplicateSkillName({ candidateName: title, currentSkillId: skillId, skills })
  return namesake ? t("fields.title.errors.duplicate", { title: namesake.title }) : undefined
}
