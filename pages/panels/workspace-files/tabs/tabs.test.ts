/*
 * Checks two decisions about file tabs without a real dock: which tab takes a file that is opened,
 * and what becomes of a tab when its folder is left. Both sets of cases draw on the same four
 * tabs, so a change to that list or its order affects both.
 */
import { expect, it } from "vitest"
import type { ModulePanelTab } from "../../dock/index.ts"
import { filePanelSnapshots, planOpenFile, type OpenMode } from "./fileTabs.ts"
import { planWorkspaceChange } from "./planWorkspaceChange.ts"

const aFile = (path: string, workspaceKey = "/work") => ({ workspaceKey, path })
/**
 * The input is unknown so that malformed ones can be passed as well.
 */
const aTab = (tabId: string, input: unknown, preview = false): ModulePanelTab => ({
  panelId: "files",
  instanceId: tabId,
  tabId,
  input,
  preview
})
/**
 * The first two hold no valid file, so filePanelSnapshots leaves them out. The order matters:
 * slice(2) further down keeps only the two with files, with "kept" in front.
 */
const tabs = [
  aTab("tree", { file: null }),
  aTab("odd", { file: 5 }),
  aTab("kept", { file: aFile("kept.md") }),
  aTab("looked-at", { file: aFile("a.md") }, true)
]

// Only "looked-at" is a preview, and it belongs to "/work". A preview from "/other" therefore
// opens a new tab instead of replacing it.
it.each<{ when: string; file: ReturnType<typeof aFile>; mode: OpenMode; plan: object }>([
  {
    when: "a file that is looked at is opened to stay",
    file: aFile("a.md"),
    mode: "kept-open",
    plan: { type: "keep-open", tabId: "looked-at" }
  },
  {
    when: "a file that is looked at is looked at again",
    file: aFile("a.md"),
    mode: "preview",
    plan: { type: "focus", tabId: "looked-at" }
  },
  {
    when: "another one is looked at",
    file: aFile("b.md"),
    mode: "preview",
    plan: { type: "replace-preview", tabId: "looked-at", file: aFile("b.md") }
  },
  {
    when: "another one is opened to stay",
    file: aFile("b.md"),
    mode: "kept-open",
    plan: { type: "open", file: aFile("b.md"), mode: "kept-open" }
  },
  {
    when: "one of another folder is looked at",
    file: aFile("a.md", "/other"),
    mode: "preview",
    plan: { type: "open", file: aFile("a.md", "/other"), mode: "preview" }
  }
])("opens a file when $when", ({ file, mode, plan }) => {
  expect(planOpenFile(filePanelSnapshots(tabs), file, mode)).toEqual(plan)
})

// The tab asked about is "kept" each time, and no file lies in "/new". In the first case the tab
// without a file is enough to have "kept" closed. In the others one of two tabs must stay: the
// focused one, or the first if none has the focus.
it.each([
  { when: "another tab shows the tree", open: tabs, focused: "kept", becomes: "close" },
  { when: "it has the focus", open: tabs.slice(2), focused: "kept", becomes: "empty" },
  { when: "another has the focus", open: tabs.slice(2), focused: "looked-at", becomes: "close" },
  { when: "it is the first", open: tabs.slice(2), focused: undefined, becomes: "empty" }
])("a tab of a folder that was left becomes $becomes when $when", ({ open, focused, becomes }) => {
  expect(planWorkspaceChange(open, focused, "kept", "/new")).toBe(becomes)
})
