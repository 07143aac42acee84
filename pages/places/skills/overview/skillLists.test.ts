/*
 * Checks how skills are sorted into sections, searched, and compared by name. The cases are tables
 * of skills made by aSkill, with only the fields that matter to a case set.
 */
import { expect, it } from "vitest"
import { aSkill, inWorkspace } from "../examples/answerSkills.ts"
import { getDuplicateSkillName, getEnabledSkillNameConflict } from "./skillNames.ts"
import { buildSkillSections, getSkillCategory } from "./skillSections.ts"

// The last case is both builtin and in the workspace, and so holds that the source is looked at
// before the sharing scope.
it.each([
  { of: aSkill(), section: "personal" },
  { of: aSkill({ isOwner: false }), section: "shared_with_me" },
  { of: aSkill(inWorkspace), section: "workspace" },
  { of: aSkill({ ...inWorkspace, source: "builtin" }), section: "builtin" }
])("puts a skill into $section", ({ of: skill, section }) => {
  expect(getSkillCategory(skill)).toBe(section)
})

// A search is one phrase and not a set of words. Case, accents and extra spaces do not count, and
// blanks alone find everything.
it.each([
  { search: "  wrote   WHAT ", finds: [] },
  { search: "what was  DECIDED", finds: ["minutes"] },
  { search: "kuhl", finds: ["cold"] },
  { search: " ", finds: ["minutes", "cold"] }
])("finds $finds for “$search”", ({ search, finds }) => {
  const skills = [aSkill(), aSkill({ skillId: "cold", title: "Kühlkette", description: "" })]
  const found = buildSkillSections(skills, search).flatMap(({ filteredSkills }) => filteredSkills)
  expect(found.map(({ skillId }) => skillId)).toEqual(finds)
})

const named = (skillId: string, title: string, fields: Parameters<typeof aSkill>[0] = {}) =>
  aSkill({ skillId, title, ...fields })
/**
 * Skills are off without this, which the case of the other one being off rests on.
 */
const on = { isEnabled: true }

// Names are compared normalized: "House-Style" and " house  style" are the same. A workspace
// candidate is held up by workspace skills only, so "c" is found there although "a" comes first.
it.each([
  {
    when: "a private one of that name is on",
    skills: [named("a", "House-Style", on)],
    candidate: named("b", " house  style"),
    conflict: "a"
  },
  {
    when: "the other one is off",
    skills: [named("a", "House style")],
    candidate: named("b", "House style"),
    conflict: undefined
  },
  {
    when: "the workspace's gives way to nobody's own",
    skills: [named("a", "Tides", on), named("c", "Tides", { ...on, ...inWorkspace })],
    candidate: named("b", "Tides", inWorkspace),
    conflict: "c"
  },
  {
    when: "only private ones have the workspace's name",
    skills: [named("a", "Tides", on)],
    candidate: named("b", "Tides", inWorkspace),
    conflict: undefined
  },
  {
    when: "neither has a name",
    skills: [named("a", "", on)],
    candidate: named("b", " "),
    conflict: undefined
  },
  {
    when: "it is the skill itself",
    skills: [named("b", "Tides", on)],
    candidate: named("b", "Tides", on),
    conflict: undefined
  }
])("finds who is in the way when $when", ({ skills, candidate, conflict }) => {
  // No conflict is null, which the optional access turns into the undefined of the table.
  const found = getEnabledSkillNameConflict({ candidateSkill: candidate, skills })
  expect(found?.skillId).toBe(conflict)
})

it("finds a skill that has the name already, on or off", () => {
  const skills = [named("a", "Tides"), named("b", "tides!")]
  const find = (candidateName: string, currentSkillId: string | null) =>
    getDuplicateSkillName({ candidateName, currentSkillId, skills })?.skillId
  // A new "TIDES" meets "a" first. For "a" itself that one is passed over, and "tides!" makes "b"
  // the namesake. An empty name has none.
  expect([find("TIDES", null), find("Tides", "a"), find("", null)]).toEqual(["a", "b", undefined])
})
