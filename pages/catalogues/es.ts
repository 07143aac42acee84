// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/es.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/es.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/es.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/es.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/es.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/es.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/es.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/es.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/es.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/es.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/es.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/es.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/es.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/es.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/es.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/es.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/es.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/es.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/es.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/es.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/es.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/es.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/es.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/es.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/es.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/es.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/es.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/es.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/es.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/es.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/es.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/es.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/es.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/es.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/es.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/es.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/es.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/es.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/es.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/es.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/es.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/es.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/es.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/es.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/es.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/es.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/es.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/es.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/es.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/es.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/es.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/es.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/es.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/es.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/es.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/es.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/es.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/es.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/es.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/es.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/es.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/es.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/es.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/es.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/es.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/es.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/es.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/es.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/es.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/es.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/es.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/es.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/es.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/es.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/es.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/es.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/es.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/es.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/es.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/es.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/es.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/es.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/es.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/es.json" with { type: "json" }
import pagesPlacesCode from "../places/code/es.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/es.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/es.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/es.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/es.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/es.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/es.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/es.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/es.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/es.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/es.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/es.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/es.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/es.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/es.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/es.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/es.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/es.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/es.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/es.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/es.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/es.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/es.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/es.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/es.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/es.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/es.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/es.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/es.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/es.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/es.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/es.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/es.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/es.json" with { type: "json" }
import pagesServiceAccount from "../service/account/es.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/es.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/es.json" with { type: "json" }
import pagesServiceKept from "../service/kept/es.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/es.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/es.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/es.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/es.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/es.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/es.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/es.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/es.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/es.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/es.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/es.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/es.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/es.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/es.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/es.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/es.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/es.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/es.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/es.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/es.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/es.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/es.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/es.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/es.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/es.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/es.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/es.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/es.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/es.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/es.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/es.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/es.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/es.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/es.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/es.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/es.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/es.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/es.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/es.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/es.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/es.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/es.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/es.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/es.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/es.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/es.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * The argument has one entry per imported JSON module, and shorthand properties make the import
 * name double as the key. That name is the folder path in camel case without the file name:
 * "../bots/asks/inbox/es.json" becomes pagesBotsAsksInbox, and "#shared/desktop/find-bar/es.json"
 * becomes sharedDesktopFindBar. A new text folder therefore needs both an import and an entry
 * here: an import alone adds nothing to the joined catalogue, and an entry without its import does
 * not compile. The imports are static, so a missing es.json fails when modules are resolved, not
 * when a text is looked up. Rerun the generator instead of editing by hand, since its next run
 * writes the list again.
 */
export default joinMessages({
  pagesBaseCodeEditorWordsModuleTexts,
  pagesBaseDirectoryEditor,
  pagesBaseDownloads,
  pagesBotsAsks,
  pagesBotsAsksInbox,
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
  pagesPlacesCode,
  pagesPlacesCodeHandoff,
  pagesPlacesCodeHome,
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
