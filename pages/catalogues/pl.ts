// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/pl.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/pl.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/pl.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/pl.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/pl.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/pl.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/pl.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/pl.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/pl.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/pl.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/pl.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/pl.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/pl.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/pl.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/pl.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/pl.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/pl.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/pl.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/pl.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/pl.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/pl.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/pl.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/pl.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/pl.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/pl.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/pl.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/pl.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/pl.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/pl.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/pl.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/pl.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/pl.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/pl.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/pl.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/pl.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/pl.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/pl.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/pl.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/pl.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/pl.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/pl.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/pl.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/pl.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/pl.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/pl.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/pl.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/pl.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/pl.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/pl.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/pl.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/pl.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/pl.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/pl.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/pl.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/pl.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/pl.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/pl.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/pl.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/pl.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/pl.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/pl.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/pl.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/pl.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/pl.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/pl.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/pl.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/pl.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/pl.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/pl.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/pl.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/pl.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/pl.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/pl.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/pl.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/pl.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/pl.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/pl.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/pl.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/pl.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/pl.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/pl.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/pl.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/pl.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/pl.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/pl.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/pl.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/pl.json" with { type: "json" }
import pagesPlacesCode from "../places/code/pl.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/pl.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/pl.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/pl.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/pl.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/pl.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/pl.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/pl.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/pl.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/pl.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/pl.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/pl.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/pl.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/pl.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/pl.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/pl.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/pl.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/pl.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/pl.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/pl.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/pl.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/pl.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/pl.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/pl.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/pl.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/pl.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/pl.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/pl.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/pl.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/pl.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/pl.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/pl.json" with { type: "json" }
import pagesServiceAccount from "../service/account/pl.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/pl.json" with { type: "json" }
import pagesServiceKept from "../service/kept/pl.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/pl.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/pl.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/pl.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/pl.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/pl.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/pl.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/pl.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/pl.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/pl.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/pl.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/pl.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/pl.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/pl.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/pl.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/pl.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/pl.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/pl.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/pl.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/pl.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/pl.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/pl.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/pl.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/pl.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/pl.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/pl.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/pl.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/pl.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/pl.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/pl.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/pl.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/pl.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/pl.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/pl.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/pl.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/pl.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/pl.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/pl.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/pl.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/pl.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/pl.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/pl.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/pl.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/pl.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/pl.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/pl.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/pl.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Builds the Polish message catalogue from the pl.json files of the same folders that supply the
 * Dutch one, and exports the joined result as the default. Entries follow the order of the full
 * import paths, file name included, so a folder's own catalogue can fall in a different place than
 * in Dutch: slides/panel/ sorts before slides/pl.json but after slides/nl.json, which puts
 * pagesEditorsSlidesPanel ahead of pagesEditorsSlides here. The same shift appears for
 * bot-projects, meetings and settings. Property names match across both languages, so joinMessages
 * receives the same labels whichever language is loaded.
 */
export default joinMessages({
  pagesBaseCodeEditorWordsModuleTexts,
  pagesBaseDirectoryEditor,
  pagesBaseDownloads,
  pagesBotsAsksInbox,
  pagesBotsAsks,
  pagesBotsAsksProjects,
  pagesBotsDocuments,
  pagesBotsFacesNames,
  pagesBotsFaces,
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
  pagesEditorsSlidesMenus,
  pagesEditorsSlidesPanel,
  pagesEditorsSlides,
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
  pagesPlacesBotProjectsOverview,
  pagesPlacesBotProjects,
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
  pagesPlacesChatNewChatWorkIntroduction,
  pagesPlacesChat,
  pagesPlacesChatProjects,
  pagesPlacesCodeHandoff,
  pagesPlacesCodeHome,
  pagesPlacesCodeLayout,
  pagesPlacesCode,
  pagesPlacesCodeProjectPage,
  pagesPlacesCodeSelfReview,
  pagesPlacesCodeSessionPage,
  pagesPlacesConnectorsDetail,
  pagesPlacesConnectors,
  pagesPlacesCustomEmojis,
  pagesPlacesKnowledge,
  pagesPlacesLibraries,
  pagesPlacesMeetingsChat,
  pagesPlacesMeetingsList,
  pagesPlacesMeetingsPage,
  pagesPlacesMeetings,
  pagesPlacesMeetingsSeries,
  pagesPlacesMeetingsSetup,
  pagesPlacesMemories,
  pagesPlacesPluginsLocal,
  pagesPlacesPlugins,
  pagesPlacesSettingsDictation,
  pagesPlacesSettingsLocalCoding,
  pagesPlacesSettingsLocalCodingStorage,
  pagesPlacesSettingsMeetings,
  pagesPlacesSettingsPersonalization,
  pagesPlacesSettings,
  pagesPlacesSettingsSharedFolders,
  pagesPlacesSharedCanvases,
  pagesPlacesSkillsLocal,
  pagesPlacesSkills,
  pagesPlacesTasks,
  pagesPlacesWebApps,
  pagesServiceAccountDialogs,
  pagesServiceAccountMenu,
  pagesServiceAccount,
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
