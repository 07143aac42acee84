// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/it.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/it.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/it.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/it.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/it.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/it.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/it.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/it.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/it.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/it.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/it.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/it.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/it.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/it.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/it.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/it.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/it.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/it.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/it.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/it.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/it.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/it.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/it.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/it.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/it.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/it.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/it.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/it.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/it.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/it.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/it.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/it.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/it.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/it.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/it.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/it.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/it.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/it.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/it.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/it.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/it.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/it.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/it.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/it.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/it.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/it.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/it.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/it.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/it.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/it.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/it.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/it.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/it.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/it.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/it.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/it.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/it.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/it.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/it.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/it.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/it.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/it.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/it.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/it.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/it.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/it.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/it.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/it.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/it.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/it.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/it.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/it.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/it.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/it.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/it.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/it.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/it.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/it.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/it.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/it.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/it.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/it.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/it.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/it.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/it.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/it.json" with { type: "json" }
import pagesPlacesCode from "../places/code/it.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/it.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/it.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/it.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/it.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/it.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/it.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/it.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/it.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/it.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/it.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/it.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/it.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/it.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/it.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/it.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/it.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/it.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/it.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/it.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/it.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/it.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/it.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/it.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/it.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/it.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/it.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/it.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/it.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/it.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/it.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/it.json" with { type: "json" }
import pagesServiceAccount from "../service/account/it.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/it.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/it.json" with { type: "json" }
import pagesServiceKept from "../service/kept/it.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/it.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/it.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/it.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/it.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/it.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/it.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/it.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/it.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/it.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/it.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/it.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/it.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/it.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/it.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/it.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/it.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/it.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/it.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/it.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/it.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/it.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/it.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/it.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/it.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/it.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/it.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/it.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/it.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/it.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/it.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/it.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/it.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/it.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/it.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/it.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/it.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/it.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/it.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/it.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/it.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/it.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/it.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/it.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/it.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/it.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/it.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Entries keep the order of the imports, which are sorted by full path with the file name
 * included, so a folder's own it.json can land after a subfolder. For example,
 * "asks/inbox/it.json" sorts before "asks/it.json" because "in" comes before "it", which puts
 * pagesBotsAsksInbox ahead of pagesBotsAsks; in the Spanish catalogue "es.json" sorts before
 * "inbox" and the two are the other way round. Property order thus differs between languages while
 * the key names stay the same. The French catalogue passes joinMessages an eager glob result keyed
 * by file path instead, so the function has to accept both kinds of key.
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
