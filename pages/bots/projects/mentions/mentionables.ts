/*
 * Builds the list of those a post can call and narrows it down while somebody types. The lead, the
 * members, the bots and "here" are first brought into one shape, then labels that clash are told
 * apart. Matching ranks that list by folded text and keeps its order among equals. People from
 * outside are worked out against the finished list, by token and by label, so it has to be built
 * first.
 */
import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import { foldName } from "../client/foldName.ts"
import type { KivetTile, Project } from "../client/Project.ts"
import type { MentionTarget, Person } from "../room/actors.ts"
import { HERE_TOKEN, mentionToken } from "../room/roomText.ts"

/** Somebody, or everybody, whom a post can call. */
export interface Mentionable {
  /** What the chip in the text says. */
  readonly label: string
  readonly name: string
  readonly subtitle: string | null
  /** Whose bot it is. */
  readonly owner: string | null
  readonly token: string
  /** Null for everybody. */
  readonly ref: MentionTarget | null
  readonly place: "lead" | "mine" | "member" | "kivet" | "here" | "outside"
  /** Other words by which it is found. */
  readonly aliases: readonly string[]
}

export interface MentionLabels {
  readonly lead: string
  readonly here: string
}

/** Whom one can call without asking anybody in. */
export function mentionablesOf(
  project: Pick<Project, "members" | "lead">,
  viewerId: string,
  labels: MentionLabels,
  myKivets: readonly KivetTile[]
): readonly Mentionable[] {
  const { members, lead } = project
  const leadName = lead.name ?? labels.lead
  // The viewer is left out here, and with them the bots under their own membership. Those come
  // from `myKivets` instead, without an owner, so they aren't listed twice.
  const others = members.filter(({ person }) => person.id !== viewerId)
  // This order is what is shown for an empty query, and it also decides between equal matches
  // later on.
  return uniqueLabels([
    {
      label: leadName,
      name: leadName,
      subtitle: lead.status,
      owner: null,
      token: mentionToken({ kind: "lead" }),
      ref: { kind: "lead" },
      place: "lead",
      aliases: [labels.lead]
    },
    ...others.map(({ person }) => ofPerson(person, "member")),
    ...myKivets.map((kivet) => ofKivet(kivet, kivet.ownerId, null, "mine")),
    ...others.flatMap(({ person, kivets }) =>
      kivets.map((kivet) => ofKivet(kivet, person.id, person.shortName, "kivet"))
    ),
    {
      label: "here",
      name: labels.here,
      subtitle: null,
      owner: null,
      token: HERE_TOKEN,
      ref: null,
      place: "here",
      aliases: ["here", "all", "everyone"]
    }
  ])
}

/**
 * `label` replaces the short name where that would be ambiguous; the token is made from the id and
 * stays the same either way.
 */
function ofPerson(person: Person, place: "member" | "outside", label?: string): Mentionable {
  const ref = { kind: "person", id: person.id } as const
  return {
    label: label ?? person.shortName,
    name: person.name,
    subtitle: null,
    owner: null,
    token: mentionToken(ref),
    ref,
    place,
    aliases: []
  }
}

function ofKivet(
  { id, name }: Pick<KivetTile, "id" | "name">,
  ownerId: string,
  owner: string | null,
  place: "mine" | "kivet"
): Mentionable {
  // The owner belongs to the reference: two bots with the same id under different owners are
  // different targets.
  const ref = { kind: "kivet", ownerId, id } as const
  return {
    label: name,
    name,
    subtitle: null,
    owner,
    token: mentionToken(ref),
    ref,
    place,
    aliases: owner === null ? [] : [owner]
  }
}

/** Two bots of the same name are told apart by whose they are. */
export function uniqueLabels(items: readonly Mentionable[]): readonly Mentionable[] {
  // Counts labels of all entries without regard to case, so a person called "Scout" also makes a
  // bot "scout" ambiguous. Entries with an owner are the ones renamed: two bots "Scout" become
  // "Scout (Idris)" and "Scout (Jóna)", while the viewer's own keeps its plain label.
  const counts = new Map<string, number>()
  for (const { label } of items) {
    counts.set(label.toLowerCase(), (counts.get(label.toLowerCase()) ?? 0) + 1)
  }
  return items.map((item) =>
    item.owner !== null && counts.get(item.label.toLowerCase())! > 1
      ? { ...item, label: `${item.name} (${item.owner})` }
      : item
  )
}

/** The best ones first: those whose name begins with the query, then those in which a word does. */
export function matchMentionables(
  items: readonly Mentionable[],
  query: string
): readonly Mentionable[] {
  const sought = foldName(query.trim())
  if (sought === "") return items
  // The best rank among label, name and aliases counts. A bot has its owner as an alias, so
  // looking for "jona" also brings up Jóna's bots.
  const rankOf = ({ label, name, aliases }: Mentionable): number =>
    Math.min(...[label, name, ...aliases].map((text) => matchRank(foldName(text), sought)))
  return items
    .map((item) => ({ item, rank: rankOf(item) }))
    .filter(({ rank }) => rank < NO_MATCH)
    .toSorted((one, other) => one.rank - other.rank)
    .map(({ item }) => item)
}

/**
 * One more than the worst real rank, so the filter by `rank < NO_MATCH` drops exactly what didn't
 * match.
 */
const NO_MATCH = 3

/**
 * For "jona berg", "jon" gives 0, "berg" gives 1 because a space stands before it, "erg" gives 2
 * and "x" gives 3.
 */
function matchRank(text: string, sought: string): number {
  if (text.startsWith(sought)) return 0
  if (text.includes(` ${sought}`)) return 1
  return text.includes(sought) ? 2 : NO_MATCH
}

export const invitablePeopleOf = (
  people: readonly Person[],
  { members }: Pick<Project, "members">
): readonly Person[] => people.filter(({ id }) => !members.some(({ person }) => person.id === id))

/** People who don't take part yet: offered once somebody looks for them. */
export function outsideMentionables(
  people: readonly Person[],
  inProject: readonly Mentionable[],
  query: string
): readonly Mentionable[] {
  // The query decides here just whether to offer anybody; the people themselves are not matched
  // against it.
  if (query.trim() === "") return []
  const tokens = new Set(inProject.map(({ token }) => token))
  const labels = new Set(inProject.map(({ label }) => foldName(label)))
  return people
    .filter(({ id }) => !tokens.has(mentionToken({ kind: "person", id })))
    .map((person) => {
      // With an "Idris" already in the list, a newcomer Idris Berg is offered by full name, while
      // Ada Ek stays "Ada".
      const isTaken = labels.has(foldName(person.shortName))
      return ofPerson(person, "outside", isTaken ? person.name : person.shortName)
    })
}

export function matchProjectFiles(
  files: readonly BotDocument[],
  query: string
): readonly BotDocument[] {
  // An empty query finds no files, unlike `matchMentionables`, which then returns everything.
  const sought = foldName(query.trim())
  return sought === "" ? [] : files.filter(({ path }) => foldName(path).includes(sought))
}
