/*
 * Turns one step of an assistant's work into a list item. HarnessStepLine prepares the title, icon
 * and heading, then hands tool calls to ToolCallStepView and work with agents or processes to
 * SessionWorkStepView, while commentary becomes plain markdown without a row. The remaining kinds
 * share HarnessStepRow, and getRowForm decides what replaces their default title and preview and
 * what they show when opened. What the page can do comes in as rest props, from which
 * getTargetAction makes click handlers.
 */
import { memo, type MouseEventHandler, type ReactNode } from "react"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { useLocale, useTranslations } from "../../base/i18n/index.ts"
import { AnimatedNumber } from "./AnimatedNumber.tsx"
import { CommandStepDetails } from "./details/CommandStepDetails.tsx"
import { CronStepDetails } from "./details/CronStepDetails.tsx"
import { FileChangeDetails } from "./details/FileChangeDetails.tsx"
import { GenerateImageDetails } from "./details/GenerateImageDetails.tsx"
import { readTestCounts, type TestCounts } from "./details/readTestCounts.ts"
import { renderFileReadDetails } from "./details/renderFileReadDetails.tsx"
import { NoteCard, NoteList, ScratchpadStepDetails } from "./details/ScratchpadStepDetails.tsx"
import { WebSearchDetails } from "./details/SearchResultDetails.tsx"
import { SubWorkflowDetails } from "./details/SubWorkflowDetails.tsx"
import { renderToolCallDetails } from "./details/ToolCallPane.tsx"
import { formatHarnessStepTitle } from "./formatHarnessStepTitle.ts"
import {
  getHarnessStepTarget,
  isSessionWorkStep,
  type HarnessStepTarget,
  type StepCollection
} from "./getHarnessStepTarget.ts"
import { HarnessCommentaryMarkdown, HarnessReasoningMarkdown } from "./HarnessMarkdown.tsx"
import type { FileOperationDisplay, HarnessStep, HarnessStepOf } from "./HarnessStep.ts"
import { StepToolIcon } from "./icons/StepToolIcon.tsx"
import { WaitTargetGroupIcons } from "./icons/WaitTargetGroupIcons.tsx"
import { HarnessStepRow } from "./row/HarnessStepRow.tsx"
import { StepTitle } from "./row/StepTitle.tsx"
import { TitleButton } from "./row/TitleButton.tsx"
import { getWaitTargetGroups } from "./session-work/waitTargets.ts"
import { SessionWorkStepView } from "./SessionWorkStepView.tsx"
import { StepLink } from "./StepHost.tsx"
import { getStepObject } from "./titles/getStepObject.ts"
import { ToolCallStepView } from "./ToolCallStepView.tsx"
import { useTranslatedString } from "./TranslatedString.ts"
import { withKeys } from "./withKeys.ts"

/** What a page can do with a step. What it can't do is not offered. */
export interface HarnessStepActions {
  /**
   * Without it no title becomes a button, whatever openableCollections holds.
   */
  readonly onStepTargetClick?: ((target: HarnessStepTarget) => void) | undefined
  /** The lists that the page can open now. */
  readonly openableCollections?: ReadonlySet<StepCollection> | undefined
  /**
   * Handed to the links in file reads, web searches and tool calls.
   */
  readonly onLinkClick?: MouseEventHandler<HTMLAnchorElement> | undefined
}

interface HarnessStepLineProps extends HarnessStepActions {
  readonly step: HarnessStep
  readonly isLast?: boolean | undefined
}

/** The row of a step, in the form that its kind asks for. */
export const HarnessStepLine = memo(function HarnessStepLine({
  step,
  isLast = false,
  ...actions
}: HarnessStepLineProps) {
  // The hooks run before the branches on the kind, so their order stays the same from one render
  // to the next.
  const title = useTranslatedString(formatHarnessStepTitle(step, useLocale()))
  const icon = <StepToolIcon step={step} />
  const heading = <StepTitle title={title} object={getStepObject(step)} />
  // Whoever watches sees how far the last one is.
  const shouldExpand = isLast && step.state === "running"
  if (step.kind === "commentary") {
    return (
      <li className="py-1">
        <HarnessCommentaryMarkdown content={step.content} />
      </li>
    )
  }
  if (step.kind === "tool_call") {
    const { onLinkClick } = actions
    return <ToolCallStepView {...{ step, title, icon, isLast, onLinkClick }} />
  }
  // Commentary and tool calls have returned by now. Once this branch returns too, the type of the
  // step is narrow enough for getRowForm.
  if (isSessionWorkStep(step)) {
    const target = getHarnessStepTarget(step)
    const onTargetClick = target && getTargetAction(target, actions)
    return (
      <SessionWorkStepView
        {...{ step, icon, isLast, shouldExpand, onTargetClick }}
        label={title}
        heading={heading}
      />
    )
  }
  // The form is spread last in the row below, so a title or inlinePreview key in it replaces the
  // default even if its value is undefined or false. A form that should keep the default has to
  // leave the key out.
  const { state, approvalNote, warnings } = step
  return (
    <HarnessStepRow
      {...{ state, icon, isLast, approvalNote, warnings }}
      title={heading}
      inlinePreview={step.inlinePreview}
      {...getRowForm(step, title, shouldExpand, actions)}
    />
  )
})

/**
 * Gives a click handler only if the page can follow the target, so callers can test the result to
 * choose between a button and plain text. A collection must also be in openableCollections: for
 * "loops", a missing set or an empty one gives undefined. Other targets need just the callback.
 */
function getTargetAction(
  target: HarnessStepTarget,
  { onStepTargetClick, openableCollections }: HarnessStepActions
): (() => void) | undefined {
  const canOpen = target.kind !== "collection" || openableCollections?.has(target.collection)
  return onStepTargetClick && canOpen ? () => onStepTargetClick(target) : undefined
}

/**
 * What getRowForm may set on a row. An empty form leaves the row with its heading and the step's
 * own preview.
 */
interface RowForm {
  readonly title?: ReactNode
  /**
   * Names the control that opens the row where the title is itself a button or a link.
   */
  readonly disclosureLabel?: string
  readonly defaultExpanded?: boolean
  readonly inlinePreview?: ReactNode
  readonly details?: ReactNode
}

/**
 * The kinds that are left after the early returns of HarnessStepLine. A kind that gets a view of
 * its own belongs in this list as well.
 */
type PlainStep = Exclude<
  HarnessStep,
  HarnessStepOf<
    "commentary" | "tool_call" | "subagent_task" | "subagent_operation" | "process_operation"
  >
>

/** What sets the row of a kind apart from the others. */
function getRowForm(
  step: PlainStep,
  title: string,
  shouldExpand: boolean,
  actions: HarnessStepActions
): RowForm {
  switch (step.kind) {
    case "reasoning":
      // Reasoning of nothing but white space gets no details, so no empty pane can be opened.
      if (!step.content.trim()) return {}
      return {
        details: (
          <HarnessReasoningMarkdown content={step.content} isDone={step.state !== "running"} />
        )
      }
    case "command_tool": {
      const { command, output, error, state } = step
      // What a command that failed has printed may stand in its error.
      const tests =
        state === "running" ? null : (readTestCounts(output ?? "") ?? readTestCounts(error ?? ""))
      // One of the three is enough for details. The preview key is set in any case, so without
      // test counts the step's own preview does not show.
      return {
        inlinePreview: tests && <TestsResult {...tests} />,
        details: command || output || error ? <CommandStepDetails step={step} /> : undefined
      }
    }
    case "read_file":
    case "canvas_file_read":
    case "knowledge_file_read":
      // The callback makes a link only for a file that has an address; for others it returns
      // undefined.
      return {
        details: renderFileReadDetails(step.operations, (href, fileName) =>
          href === undefined ? undefined : (
            <StepLink href={href} onClick={actions.onLinkClick}>
              {fileName}
            </StepLink>
          )
        )
      }
    case "write_file":
    case "canvas_file_change":
    case "knowledge_file_change":
    case "skill_file_change":
      return getFileChangeForm(step.operations)
    case "cron": {
      // The title leads to the list of loops whatever the action was, provided that the page can
      // open that list now.
      const open = getTargetAction({ kind: "collection", collection: "loops" }, actions)
      return {
        ...(open && {
          title: <TitleButton onClick={open}>{title}</TitleButton>,
          disclosureLabel: title
        }),
        defaultExpanded: shouldExpand,
        details: step.output && <CronStepDetails output={step.output} />
      }
    }
    case "web_search": {
      // Until the search is done the empty form keeps the step's own preview.
      if (step.state !== "done") return {}
      const { query, results, images } = step
      // An empty list of results still shows a count of 0, but it adds no details by itself: those
      // need a query, a result or an image.
      return {
        inlinePreview: results && <FoundCount of="found" count={results.length} />,
        details:
          query || results?.length || images?.length ? (
            <WebSearchDetails {...{ query, results, images }} onLinkClick={actions.onLinkClick} />
          ) : undefined
      }
    }
    case "generate_image":
    case "edit_image":
      // The prompt is shown only while the picture is in the making; after that the row has no
      // details.
      return {
        details: step.state === "running" && <GenerateImageDetails prompt={step.prompt} />
      }
    case "open_url":
      // The page form adds a link as title if the address is a web address; the details come
      // either way.
      return { ...getPageForm(step.url, title), details: renderToolCallDetails(step) }
    case "sub_workflow": {
      const hasSteps = step.subSteps.length > 0
      // The workflow's own name replaces the translated title. Without sub-steps the row neither
      // starts open nor has details.
      return {
        title: step.name,
        defaultExpanded: shouldExpand && hasSteps,
        details: hasSteps && <SubWorkflowDetails subSteps={step.subSteps} />
      }
    }
    case "scratchpad":
      // A list is judged by its number of files, every other action by its content, so 0 files or
      // an empty text give no details.
      return {
        inlinePreview: step.path,
        details: (step.action === "list" ? step.files?.length : step.content) ? (
          <ScratchpadStepDetails step={step} />
        ) : undefined
      }
    case "search_tool_functions": {
      // The found text wins over the list of functions. Without it, one function gives no list and
      // two give one. In "details" mode the count is left out.
      const { detailsFunctions = [], found, mode, resultCount } = step
      return {
        inlinePreview: mode !== "details" && resultCount !== undefined && (
          <FoundCount of="found_tools" count={resultCount} />
        ),
        details: found ? (
          <NoteCard content={found} />
        ) : (
          detailsFunctions.length > 1 && <NoteList files={detailsFunctions} />
        )
      }
    }
    case "wait":
      // The icons stand for what is being waited for, so they go as soon as the step is no longer
      // running.
      return { inlinePreview: step.state === "running" && renderWaitIcons(step) }
    case "hook":
      return { details: step.content && <NoteCard content={step.content} /> }
    default:
      return {}
  }
}

/**
 * Adds up the lines over all operations: +3 −1 in one file and +2 −0 in another show as +5 −1. A
 * side that is 0 is left out. If both are 0 the spread adds no key, and the step's own preview
 * stays.
 */
function getFileChangeForm(operations: readonly FileOperationDisplay[]): RowForm {
  const linesAdded = operations.reduce((sum, { linesAdded }) => sum + linesAdded, 0)
  const linesRemoved = operations.reduce((sum, { linesRemoved }) => sum + linesRemoved, 0)
  // Details depend on the diff blocks and not on the sums, so line counts alone do not make the
  // row open.
  const hasChanges = operations.some(({ diffBlocks }) => diffBlocks.length > 0)
  return {
    ...(linesAdded + linesRemoved > 0 && {
      inlinePreview: (
        <span dir="ltr" className="inline-flex gap-1 tabular-nums">
          {linesAdded > 0 && (
            <AnimatedNumber value={linesAdded} prefix="+" className="text-diff-added" />
          )}
          {linesRemoved > 0 && (
            <AnimatedNumber value={linesRemoved} prefix="−" className="text-diff-removed" />
          )}
        </span>
      )
    }),
    details: hasChanges && <FileChangeDetails operations={operations} />
  }
}

function getPageForm(url: string | undefined, title: string): RowForm {
  const webUrl = url === undefined ? null : parseWebUrl(url)
  if (!webUrl) return {}
  return {
    title: (
      <StepLink href={webUrl.href}>
        {title} <span className="font-mono text-code">{webUrl.host.replace(/^www\./, "")}</span>
      </StepLink>
    ),
    disclosureLabel: title
  }
}

/**
 * Any failure hides the passes: 7 passed and 2 failed show only the 2 that failed.
 */
function TestsResult({ passed, failed }: TestCounts) {
  const t = useTranslations("Chat.step")
  if (failed === 0) return t("tests_passed", { count: passed })
  return <span className="text-danger">{t("tests_failed", { count: failed })}</span>
}

interface FoundCountProps {
  /**
   * Doubles as the translation key, so a new value needs a text under Chat.step.
   */
  readonly of: "found" | "found_tools"
  readonly count: number
}

function FoundCount({ of, count }: FoundCountProps) {
  return useTranslations("Chat.step")(of, { count })
}

/**
 * Draws one entry for each group of targets, not for each target, with keys derived from the kind
 * of the group. Without targets it gives false, which React draws as nothing.
 */
const renderWaitIcons = ({ targets = [] }: HarnessStepOf<"wait">): ReactNode =>
  targets.length > 0 && (
    <span className="inline-flex gap-1">
      {withKeys(getWaitTargetGroups(targets), ({ kind }) => kind).map(([key, group]) => (
        <WaitTargetGroupIcons key={key} group={group} />
      ))}
    </span>
  )
