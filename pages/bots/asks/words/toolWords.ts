/*
 * Turns the identifiers of servers and tools into words that people can read. Names are cut at
 * changes of case and at separators and are lowercased; from there they become either a short
 * action with its article or the words that remain once a leading app name is gone. Both ways
 * start from toWords, so the lookup tables here have lowercase keys.
 */
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"

/** "createPage" and "create_page" are both two words. */
export const toWords = (name: string): readonly string[] =>
  name
    .replaceAll(/(\p{Ll})(\p{Lu})/gu, "$1 $2")
    .toLowerCase()
    .split(/[\s_.:/-]+/)
    .filter(Boolean)

const TOOL_WORDS: Readonly<Record<string, string>> = {
  api: "API",
  dm: "direct message",
  id: "ID",
  mr: "merge request",
  msg: "message",
  pr: "pull request",
  repo: "repository",
  url: "address"
}

/** What they do is done to one thing, unless that is several. */
const ONE_THING_VERBS: ReadonlySet<string> = new Set([
  "add",
  "archive",
  "book",
  "cancel",
  "close",
  "create",
  "delete",
  "edit",
  "merge",
  "move",
  "open",
  "post",
  "publish",
  "read",
  "remove",
  "send",
  "share",
  "update",
  "upload",
  "write"
])
const NOT_A_THING: ReadonlySet<string> = new Set([
  "a",
  "all",
  "an",
  "and",
  "by",
  "content",
  "data",
  "for",
  "from",
  "in",
  "mail",
  "my",
  "on",
  "the",
  "to"
])

/** "send_message" is "send a message". */
export function asAction(name: string): string {
  // Own keys only: a tool called "constructor" would otherwise find what each object inherits. A
  // replacement stays one element even when it has two words, so "merge_pr" gives "merge" and
  // "pull request".
  const words = toWords(name).map((word) =>
    Object.hasOwn(TOOL_WORDS, word) ? TOOL_WORDS[word]! : word
  )
  const [verb = "", thing = ""] = words
  const isOneThing =
    ONE_THING_VERBS.has(verb) &&
    thing !== "" &&
    !NOT_A_THING.has(thing) &&
    !words.at(-1)!.endsWith("s")
  // The article follows the first letter of the second word, in either case because "API" and "ID"
  // are uppercase: "openIssue" becomes "open an issue". A last word in "s" counts as several.
  return (
    isOneThing ? [verb, /^[aeiou]/i.test(thing) ? "an" : "a", ...words.slice(1)] : words
  ).join(" ")
}

/** Many tools say their app's name first. */
export function toolWordsPastApp(server: string, tool: string): readonly string[] {
  // A tool named just like its app keeps its words, so the result isn't emptied.
  const words = toWords(tool)
  const app = toWords(server)
  const isNamed = app.length > 0 && app.every((word, place) => words[place] === word)
  return isNamed && words.length > app.length ? words.slice(app.length) : words
}

/** By which connectors are known where nobody has a better name. */
export const appNameOf = (server: string): string =>
  Object.hasOwn(appNames, server) ? appNames[server]! : toTitleCase(server)

const appNames: Readonly<Record<string, string>> = {
  github: "GitHub",
  github_app: "GitHub",
  gitlab: "GitLab",
  gitlab_app: "GitLab",
  hubspot: "HubSpot",
  linear_app: "Linear",
  onedrive: "OneDrive",
  sharepoint: "SharePoint",
  slack_app: "Slack"
}
