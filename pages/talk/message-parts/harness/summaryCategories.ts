/*
 * Turns finished steps into one short translated line. Steps are grouped by category, each group
 * becomes a label, and labels are joined as long as they fit. A group of one action is described
 * by that action, a larger one by a count, while file groups name their files. Nothing is
 * translated until the returned function gets a translator, so grouping is done once and can serve
 * several translations.
 */
import {
  formatHarnessStepTitle,
  getIntegrationDisplayName,
  getToolCallDisplayName,
  isUnifiedSearchStep,
  sentenceCase,
  type HarnessStep,
  type RootTranslator,
  type TranslatedString
} from "../../steps/index.ts"
import { isGenericToolStep } from "./isGenericToolStep.ts"

/** Work of one sort, as the summary of a long list of steps counts it. */
export type HarnessSummaryCategory =
  | { readonly kind: "changed_files" | "read_files"; readonly files: readonly string[] }
  | { readonly kind: "connectors" | "plugins"; readonly steps: readonly HarnessStep[] }
  | { readonly kind: "images"; readonly editedCount: number; readonly generatedCount: number }
  | { readonly kind: CountedKind; readonly count: number }

type CountedKind = "canvases" | "tasks" | "commands" | "searches" | "tools" | "web_search" | "loops"

/**
 * For files this counts names and not steps, so a file that was changed twice counts once, as
 * toCategory has removed duplicates.
 */
export function getCategoryActionCount(category: HarnessSummaryCategory): number {
  switch (category.kind) {
    case "changed_files":
    case "read_files":
      return category.files.length
    case "connectors":
    case "plugins":
      return category.steps.length
    case "images":
      return category.editedCount + category.generatedCount
    default:
      return category.count
  }
}

/**
 * Says in one line what finished steps have done: "Read plan.md · Ran 3 commands". What does not fit is
 * left out, the first always stays.
 */
export function formatCompletedSteps(
  steps: readonly HarnessStep[],
  locale: string,
  maxLength: number
): TranslatedString {
  const done = steps.filter(({ state }) => state === "done")
  // A Map keeps the order in which keys first occur, so labels follow the first step of each
  // category. Steps without a category gather under undefined and are dropped below.
  const groups = [...Map.groupBy(done, getCategoryKind)]
  return (t) => {
    const labels = groups.flatMap(([kind, steps]) =>
      kind ? [formatCategory(kind, steps, locale, t)] : []
    )
    // The shift in the last argument runs before reduce starts, so the first label is the initial
    // line and isn't visited again. A label that is too long is skipped, but later ones are still
    // tried: with a maxLength of 20 and labels of 12, 14 and 5 characters, the second would make
    // 12 + 3 + 14 = 29 and is left out, while the third makes exactly 20 and stays.
    return labels.reduce((line, label) => {
      const longer = `${line} · ${label}`
      return longer.length > maxLength ? line : longer
    }, labels.shift() ?? "")
  }
}

const categoryKinds: Readonly<
  Partial<Record<HarnessStep["kind"], HarnessSummaryCategory["kind"]>>
> = {
  write_file: "changed_files",
  knowledge_file_change: "changed_files",
  skill_file_change: "changed_files",
  read_file: "read_files",
  knowledge_file_read: "read_files",
  canvas_file_read: "read_files",
  canvas_file_change: "canvases",
  generate_image: "images",
  edit_image: "images",
  scheduled_task_action: "tasks",
  command_tool: "commands",
  search_library: "searches",
  web_search: "web_search",
  news_search: "web_search",
  open_url: "web_search",
  cron: "loops"
}

/**
 * The first match wins. Unified search comes before connectors, so it counts as a search even when
 * a connector offers it, and a connector comes before a plugin. The table is asked before
 * isGenericToolStep, which also knows "search_library" and "scheduled_task_action"; these become
 * "searches" and "tasks" and not "tools".
 */
function getCategoryKind(step: HarnessStep): HarnessSummaryCategory["kind"] | undefined {
  if (isUnifiedSearchStep(step)) return "searches"
  if (step.kind === "tool_call" && step.connector) return "connectors"
  if ("plugin" in step && step.plugin) return "plugins"
  return categoryKinds[step.kind] ?? (isGenericToolStep(step) ? "tools" : undefined)
}

function formatCategory(
  kind: HarnessSummaryCategory["kind"],
  steps: readonly HarnessStep[],
  locale: string,
  t: RootTranslator
): string {
  const category = toCategory(kind, steps)
  if (category.kind === "changed_files") return formatFileCategory("changed", category.files, t)
  if (category.kind === "read_files") return formatFileCategory("read", category.files, t)
  const [first] = steps
  const count = getCategoryActionCount(category)
  // Beyond one action the category's kind becomes part of the translation key, so a new kind needs
  // a message of that name.
  if (count > 1 || !first) return t(`Chat.tool.summary.completed_${category.kind}`, { count })
  const label = formatSingleActionLabel(first, locale)
  return typeof label === "string" ? label : label(t)
}

function toCategory(
  kind: HarnessSummaryCategory["kind"],
  steps: readonly HarnessStep[]
): HarnessSummaryCategory {
  switch (kind) {
    case "changed_files":
    case "read_files":
      // The Set drops repeated names and keeps the order of their first use.
      return { kind, files: [...new Set(steps.flatMap(getFileNames))] }
    case "connectors":
    case "plugins":
      return { kind, steps }
    case "images": {
      const editedCount = steps.filter(({ kind }) => kind === "edit_image").length
      // Whatever isn't an edit counts as generated, so the two counts add up to the number of
      // steps.
      return { kind, editedCount, generatedCount: steps.length - editedCount }
    }
    default:
      return { kind, count: steps.length }
  }
}

/**
 * Steps that carry no operations contribute no names.
 */
const getFileNames = (step: HarnessStep): readonly string[] =>
  "operations" in step ? step.operations.map(({ fileName }) => fileName) : []

/**
 * Connector actions and plugin actions are told together with who offers them; other steps get
 * their ordinary title. The checks follow the same order as getCategoryKind.
 */
export function formatSingleActionLabel(step: HarnessStep, locale: string): TranslatedString {
  // It looks everywhere, whoever offers it.
  if (isUnifiedSearchStep(step)) return formatHarnessStepTitle(step, locale)
  if (step.kind === "tool_call" && step.connector) {
    const { displayName, name: integrationName } = step.connector
    const action = getToolCallDisplayName(step.toolName, integrationName)
    return (t) =>
      t("Chat.tool.summary.completed_connector_action", {
        action: sentenceCase(action, locale),
        connector: getIntegrationDisplayName({ displayName, integrationName, locale })
      })
  }
  const plugin = "plugin" in step ? step.plugin : undefined
  if (!plugin) return formatHarnessStepTitle(step, locale)
  // A tool call is named after its tool, another plugin step after its skill if it has one, else
  // the action stays empty.
  const action =
    step.kind === "tool_call"
      ? getToolCallDisplayName(step.toolName, plugin.name)
      : "skillDisplayName" in step
        ? step.skillDisplayName
        : ""
  return (t) =>
    t("Chat.tool.summary.completed_plugin_action", {
      action: sentenceCase(action, locale),
      plugin: plugin.displayName ?? plugin.name
    })
}

/**
 * Names one file, names both of two, and from three on names the first and counts the rest: three
 * files give a count of 2. An empty list throws.
 */
export function formatFileCategory(
  action: "changed" | "read",
  files: readonly string[],
  t: RootTranslator
): string {
  const [first, second] = files
  if (first === undefined) throw new Error("Expected at least one file")
  const fileName = shorten(first)
  if (second === undefined) return t(`Chat.tool.summary.completed_${action}_file`, { fileName })
  return files.length === 2
    ? t(`Chat.tool.summary.completed_${action}_two_files`, {
        first: fileName,
        second: shorten(second)
      })
    : t(`Chat.tool.summary.completed_${action}_file_others`, { count: files.length - 1, fileName })
}

const LONGEST_FILE_NAME = 28
/**
 * Splits by what a reader sees as one character, so that an emoji or an accented letter made of
 * several code points isn't cut apart.
 */
const segmenter = new Intl.Segmenter()

function shorten(name: string): string {
  const characters = Array.from(segmenter.segment(name), ({ segment }) => segment)
  if (characters.length <= LONGEST_FILE_NAME) return name
  // One place is kept for the ellipsis: a name of 30 characters becomes its first 27 and "…", 28
  // in all.
  return `${characters.slice(0, LONGEST_FILE_NAME - 1).join("")}…`
}
