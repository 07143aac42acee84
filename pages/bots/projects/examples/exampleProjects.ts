/*
 * Makes example records around one project, "regatta": the project, a question asked in it and a
 * notice about it. Each maker spreads `change` last, so a given field replaces the default as a
 * whole, and nested objects aren't merged.
 */
import type { BotProject, ProjectAsk, ProjectNotice } from "#shared/records/bots/BotProject.ts"

/**
 * Made once and shared by the projects that keep the default, so give other members through
 * `change` rather than altering these.
 */
const members = [
  ["nora", "Nora Lindqvist"],
  ["idris", "Idris Okafor"]
].map(([id, name]) => ({
  id: id!,
  name: name!,
  avatarUrl: null,
  handle: id!,
  role: id === "nora" ? ("owner" as const) : ("member" as const),
  kivets: [],
  hasPickedKivets: true
}))

export const aProject = (change: Partial<BotProject> = {}): BotProject => ({
  projectId: "regatta",
  shortId: "regatta",
  name: "Regatta",
  emoji: "⛵",
  goal: "Sixty boats in August",
  members,
  unreadCount: 0,
  mentionCount: 0,
  links: [],
  ...change
})

/**
 * Counted back from the moment of the call, so an example keeps its age: 5 hours are 18,000,000
 * ms.
 */
const hoursAgo = (hours: number): string => new Date(Date.now() - hours * 3_600_000).toISOString()

export const aProjectAsk = (change: Partial<ProjectAsk> = {}): ProjectAsk => ({
  askId: "buoys",
  project: { projectId: "regatta", name: "Regatta", emoji: "⛵" },
  askedBy: { kind: "project_bot" },
  createdAt: hoursAgo(5),
  question: "Shall we buy the buoys, or borrow them?",
  detail: "Twelve of them cost **1,400 euros**.",
  choices: [{ label: "Buy" }, { label: "Borrow", recommended: true }],
  allowText: true,
  settled: null,
  ...change
})

export const aProjectNotice = (change: Partial<ProjectNotice> = {}): ProjectNotice => ({
  noticeId: "regatta",
  projectId: "regatta",
  projectName: "Regatta",
  projectEmoji: "⛵",
  by: "Idris Okafor",
  at: hoursAgo(3),
  seen: false,
  ...change
})
