/*
 * Sorts skills into the sections of the page and filters each by the search text. Each skill
 * belongs to exactly one section, given by getSkillCategory.
 */
import type { Skill } from "#shared/service/skills.ts"

/** In the order of the page. */
export const skillSections = ["personal", "shared_with_me", "workspace", "builtin"] as const

export type SkillSectionId = (typeof skillSections)[number]

export interface SkillSection {
  readonly sectionId: SkillSectionId
  readonly skills: readonly Skill[]
  /** Those that the search finds; all without a search. */
  readonly filteredSkills: readonly Skill[]
}

/**
 * The order counts: the user's own skill that is shared with the workspace goes under "workspace",
 * not "personal".
 */
export function getSkillCategory({ source, metadata, isOwner }: Skill): SkillSectionId {
  if (source === "builtin") return "builtin"
  if (metadata.sharingScope === "workspace") return "workspace"
  return isOwner ? "personal" : "shared_with_me"
}

export const getSkillsForSection = (
  skills: readonly Skill[],
  sectionId: SkillSectionId
): readonly Skill[] => skills.filter((skill) => getSkillCategory(skill) === sectionId)

export function buildSkillSections(skills: readonly Skill[], search: string): SkillSection[] {
  // Made once, so that the search is normalized once and not for each skill.
  const isFound = createSkillMatcher(search)
  // Sections without skills are returned too; callers drop them if they wish.
  return skillSections.map((sectionId) => {
    const inSection = getSkillsForSection(skills, sectionId)
    return { sectionId, skills: inSection, filteredSkills: inSection.filter(isFound) }
  })
}

/** Finds all without a search. */
export function createSkillMatcher(
  search: string
): (skill: Pick<Skill, "title" | "description">) => boolean {
  // "  KÜHL " becomes "kuhl". A blank search becomes empty text, which every text includes.
  const query = normalizeSearchText(search)
  return ({ title, description }) => normalizeSearchText(`${title} ${description}`).includes(query)
}

/** "Kühlkette" is found by "kuhl" too. */
const normalizeSearchText = (text: string): string =>
  text.normalize("NFKD").replaceAll(/\p{M}/gu, "").toLowerCase().replaceAll(/\s+/g, " ").trim()
