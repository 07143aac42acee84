// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/ko.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/ko.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/ko.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/ko.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/ko.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/ko.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/ko.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/ko.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/ko.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/ko.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/ko.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/ko.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/ko.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/ko.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/ko.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/ko.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/ko.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/ko.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/ko.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/ko.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/ko.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/ko.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/ko.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/ko.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/ko.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/ko.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/ko.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/ko.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/ko.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/ko.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/ko.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/ko.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/ko.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/ko.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/ko.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/ko.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/ko.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/ko.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/ko.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/ko.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/ko.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/ko.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/ko.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/ko.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/ko.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/ko.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/ko.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/ko.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/ko.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/ko.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/ko.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/ko.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/ko.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/ko.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/ko.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/ko.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/ko.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/ko.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/ko.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/ko.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/ko.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/ko.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/ko.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/ko.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/ko.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/ko.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/ko.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/ko.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/ko.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/ko.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/ko.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/ko.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/ko.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/ko.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/ko.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/ko.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/ko.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/ko.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/ko.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/ko.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/ko.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/ko.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/ko.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/ko.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/ko.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/ko.json" with { type: "json" }
import pagesPlacesCode from "../places/code/ko.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/ko.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/ko.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/ko.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/ko.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/ko.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/ko.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/ko.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/ko.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/ko.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/ko.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/ko.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/ko.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/ko.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/ko.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/ko.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/ko.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/ko.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/ko.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/ko.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/ko.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/ko.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/ko.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/ko.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/ko.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/ko.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/ko.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/ko.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/ko.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/ko.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/ko.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/ko.json" with { type: "json" }
import pagesServiceAccount from "../service/account/ko.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/ko.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/ko.json" with { type: "json" }
import pagesServiceKept from "../service/kept/ko.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/ko.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/ko.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/ko.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/ko.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/ko.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/ko.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/ko.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/ko.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/ko.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/ko.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/ko.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/ko.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/ko.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/ko.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/ko.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/ko.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/ko.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/ko.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/ko.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/ko.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/ko.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/ko.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/ko.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/ko.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/ko.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/ko.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/ko.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/ko.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/ko.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/ko.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/ko.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/ko.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/ko.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/ko.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/ko.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/ko.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/ko.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/ko.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/ko.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/ko.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/ko.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/ko.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/ko.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/ko.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/ko.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/ko.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Shorthand properties make each import's binding name its key here, so joinMessages receives one
 * object of parsed JSON tables labelled by source folder. The label is the folder path in camel
 * case: "../bots/asks/inbox/ko.json" gives pagesBotsAsksInbox, and
 * "#shared/desktop/find-bar/ko.json" gives sharedDesktopFindBar. A parent folder and its
 * subfolders are separate entries, so pagesBotsAsks does not bring in pagesBotsAsksInbox. A table
 * needs both its import and its entry here; with the import alone its texts never reach the join.
 * The imports are static, so one absent or malformed ko.json stops the whole module from loading.
 * Hand edits last only until the generator next rewrites the list.
 */
export default joinMessages({
  pagesBaseCodeEditorWordsModuleTexts,
  pagesBaseDirectoryEditor,
  pagesBaseDownloads,
  pagesBotsAsksInbox,
  pagesBotsAsks,
  pagesBotsAsksProjects,
  pagesBotsDocuments,
  pagesBotsFaces,
  pagesBotsFacesNames,
  pagesBotsFacesPortrait,
  pagesBotsPostedPages,
  pagesBotsProjectsClient,
  pagesBotsProjectsRows,
  pagesBotsThreadApps,
  pagesBotsThread,
  pagesCodingComposer,
  pagesCodingDocks,
  pagesCodingDocksPullRequests,
  pagesCodingGoals,
  pagesCodingLiveApps,
  pagesCodingLoops,
  pagesCodingProjectSetupDialog,
  pagesCodingProjectSetupPlacement,
  pagesCodingProjectSetupRepositories,
  pagesCodingProjectsAvatars,
  pagesCodingProjects,
  pagesCodingSessionLists,
  pagesCodingThread,
  pagesDocumentsCanvasData,
  pagesDocumentsCanvasExport,
  pagesDocumentsCanvasFrame,
  pagesDocumentsCanvasPreview,
  pagesEditorsMarkdownEditor,
  pagesEditorsSlidesClipboard,
  pagesEditorsSlidesColors,
  pagesEditorsSlidesComments,
  pagesEditorsSlides,
  pagesEditorsSlidesMenus,
  pagesEditorsSlidesPanel,
  pagesEditorsSlidesRail,
  pagesEditorsSlidesSelection,
  pagesEditorsTableEditor,
  pagesEditorsWorkbook,
  pagesPanelsBrowserModuleTexts,
  pagesPanelsDock,
  pagesPanelsGitModuleTexts,
  pagesPanelsTerminalsModuleTexts,
  pagesPanelsWorkspaceFilesDraftsModuleTexts,
  pagesPanelsWorkspaceFilesItemMenuModuleTexts,
  pagesPanelsWorkspaceFilesModuleTexts,
  pagesPartsAnnouncements,
  pagesPartsConnectors,
  pagesPartsDesktopCalls,
  pagesPartsGeneratedInterface,
  pagesPartsInbox,
  pagesPartsLanding,
  pagesPartsLinks,
  pagesPartsLiveAppHost,
  pagesPartsMarkdown,
  pagesPartsMeetingDiagnostics,
  pagesPartsPreviews,
  pagesPartsSaving,
  pagesPartsSchedules,
  pagesPartsSessionFiles,
  pagesPartsSharing,
  pagesPartsSidePanel,
  pagesPartsWebApps,
  pagesPlacesAgentsBuilder,
  pagesPlacesAgents,
  pagesPlacesBotProjects,
  pagesPlacesBotProjectsOverview,
  pagesPlacesBotProjectsRoom,
  pagesPlacesBotProjectsTabs,
  pagesPlacesBotsArchive,
  pagesPlacesBotsBrowser,
  pagesPlacesBotsDocuments,
  pagesPlacesBotsNewBot,
  pagesPlacesBotsPage,
  pagesPlacesBotsPanels,
  pagesPlacesBotsProfile,
  pagesPlacesBotsWorkspace,
  pagesPlacesChat,
  pagesPlacesChatNewChatWorkIntroduction,
  pagesPlacesChatProjects,
  pagesPlacesCodeHandoff,
  pagesPlacesCodeHome,
  pagesPlacesCode,
  pagesPlacesCodeLayout,
  pagesPlacesCodeProjectPage,
  pagesPlacesCodeSelfReview,
  pagesPlacesCodeSessionPage,
  pagesPlacesConnectorsDetail,
  pagesPlacesConnectors,
  pagesPlacesCustomEmojis,
  pagesPlacesKnowledge,
  pagesPlacesLibraries,
  pagesPlacesMeetingsChat,
  pagesPlacesMeetings,
  pagesPlacesMeetingsList,
  pagesPlacesMeetingsPage,
  pagesPlacesMeetingsSeries,
  pagesPlacesMeetingsSetup,
  pagesPlacesMemories,
  pagesPlacesPlugins,
  pagesPlacesPluginsLocal,
  pagesPlacesSettingsDictation,
  pagesPlacesSettings,
  pagesPlacesSettingsLocalCoding,
  pagesPlacesSettingsLocalCodingStorage,
  pagesPlacesSettingsMeetings,
  pagesPlacesSettingsPersonalization,
  pagesPlacesSettingsSharedFolders,
  pagesPlacesSharedCanvases,
  pagesPlacesSkills,
  pagesPlacesSkillsLocal,
  pagesPlacesTasks,
  pagesPlacesWebApps,
  pagesServiceAccountDialogs,
  pagesServiceAccount,
  pagesServiceAccountMenu,
  pagesServiceAccountSignIn,
  pagesServiceKept,
  pagesServiceRoutes,
  pagesShellDeveloperTools,
  pagesShellFrame,
  pagesShellPalette,
  pagesShellSidebarBots,
  pagesShellSidebar,
  pagesTalkApprovals,
  pagesTalkAsking,
  pagesTalkAttachments,
  pagesTalkCanvasPanel,
  pagesTalkChatActions,
  pagesTalkComposerAnnotations,
  pagesTalkComposerEditor,
  pagesTalkComposer,
  pagesTalkComposerVoice,
  pagesTalkConversation,
  pagesTalkFiles,
  pagesTalkKnowledge,
  pagesTalkLiveApps,
  pagesTalkLocalFolders,
  pagesTalkMessagePartsCitations,
  pagesTalkMessageParts,
  pagesTalkMessagePartsReferences,
  pagesTalkMessages,
  pagesTalkOpenCanvas,
  pagesTalkSteps,
  pagesTalkThread,
  pagesTalkUndo,
  pagesTalkVoice,
  pagesTalkWebApps,
  pagesTalkWorkflows,
  sharedDesktopAccount,
  sharedDesktopAlerts,
  sharedDesktopCodeSettings,
  sharedDesktopDictation,
  sharedDesktopFindBar,
  sharedDesktopKeybindings,
  sharedDesktopModulesBrowser,
  sharedDesktopNotifications,
  sharedDesktopRecording,
  sharedDesktopShell,
  sharedDesktopUpdates,
  sharedI18nTextsCode,
  sharedI18nTextsDesignSystem,
  sharedI18nTextsFolderAccess,
  sharedI18nTextsMenus
})
