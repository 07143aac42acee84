// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/de.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/de.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/de.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/de.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/de.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/de.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/de.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/de.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/de.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/de.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/de.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/de.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/de.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/de.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/de.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/de.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/de.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/de.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/de.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/de.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/de.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/de.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/de.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/de.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/de.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/de.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/de.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/de.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/de.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/de.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/de.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/de.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/de.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/de.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/de.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/de.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/de.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/de.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/de.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/de.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/de.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/de.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/de.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/de.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/de.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/de.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/de.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/de.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/de.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/de.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/de.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/de.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/de.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/de.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/de.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/de.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/de.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/de.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/de.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/de.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/de.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/de.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/de.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/de.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/de.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/de.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/de.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/de.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/de.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/de.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/de.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/de.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/de.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/de.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/de.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/de.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/de.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/de.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/de.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/de.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/de.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/de.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/de.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/de.json" with { type: "json" }
import pagesPlacesCode from "../places/code/de.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/de.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/de.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/de.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/de.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/de.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/de.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/de.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/de.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/de.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/de.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/de.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/de.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/de.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/de.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/de.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/de.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/de.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/de.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/de.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/de.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/de.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/de.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/de.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/de.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/de.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/de.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/de.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/de.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/de.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/de.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/de.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/de.json" with { type: "json" }
import pagesServiceAccount from "../service/account/de.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/de.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/de.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/de.json" with { type: "json" }
import pagesServiceKept from "../service/kept/de.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/de.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/de.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/de.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/de.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/de.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/de.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/de.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/de.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/de.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/de.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/de.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/de.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/de.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/de.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/de.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/de.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/de.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/de.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/de.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/de.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/de.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/de.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/de.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/de.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/de.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/de.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/de.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/de.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/de.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/de.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/de.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/de.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/de.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/de.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/de.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/de.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/de.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/de.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/de.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/de.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/de.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/de.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/de.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/de.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/de.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/de.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Joins the German texts of each folder into one catalogue, which is the module's default export.
 * The names follow the paths: "../bots/asks/inbox/de.json" becomes pagesBotsAsksInbox, and what
 * comes from "#shared" begins with shared. As the properties are written in shorthand, these names
 * are also the keys that joinMessages receives. An import alone adds nothing: its name has to
 * stand in this object too. The texts are imported one by one with static JSON imports, so a file
 * that is moved or removed breaks the import until the list is generated again.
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
  pagesPlacesConnectors,
  pagesPlacesConnectorsDetail,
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
  pagesPlacesSettings,
  pagesPlacesSettingsDictation,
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
  pagesServiceAccount,
  pagesServiceAccountDialogs,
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
  pagesTalkComposer,
  pagesTalkComposerEditor,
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
