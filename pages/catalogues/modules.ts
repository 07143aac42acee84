// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/en.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/en.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/en.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/en.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/en.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/en.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/en.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Joins the English module-texts catalogues of the code editor, browser, git, terminals and
 * workspace-files folders into one default export. The shorthand properties hand each catalogue to
 * joinMessages under its import name, so that name, built from the folder path, is the label it
 * arrives with. The join runs once, when the module is first loaded, and importers share the
 * result.
 */
export default joinMessages({
  pagesBaseCodeEditorWordsModuleTexts,
  pagesPanelsBrowserModuleTexts,
  pagesPanelsGitModuleTexts,
  pagesPanelsTerminalsModuleTexts,
  pagesPanelsWorkspaceFilesDraftsModuleTexts,
  pagesPanelsWorkspaceFilesItemMenuModuleTexts,
  pagesPanelsWorkspaceFilesModuleTexts
})
