// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/pt-BR.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/pt-BR.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/pt-BR.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/pt-BR.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/pt-BR.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/pt-BR.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/pt-BR.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/pt-BR.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/pt-BR.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/pt-BR.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/pt-BR.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/pt-BR.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/pt-BR.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/pt-BR.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/pt-BR.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/pt-BR.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/pt-BR.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/pt-BR.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/pt-BR.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/pt-BR.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/pt-BR.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/pt-BR.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/pt-BR.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/pt-BR.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/pt-BR.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/pt-BR.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/pt-BR.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/pt-BR.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/pt-BR.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/pt-BR.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/pt-BR.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/pt-BR.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/pt-BR.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/pt-BR.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/pt-BR.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/pt-BR.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/pt-BR.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/pt-BR.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/pt-BR.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/pt-BR.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/pt-BR.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/pt-BR.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/pt-BR.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/pt-BR.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/pt-BR.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/pt-BR.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/pt-BR.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/pt-BR.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/pt-BR.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/pt-BR.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/pt-BR.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/pt-BR.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/pt-BR.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/pt-BR.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/pt-BR.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/pt-BR.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/pt-BR.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/pt-BR.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/pt-BR.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/pt-BR.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/pt-BR.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/pt-BR.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/pt-BR.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/pt-BR.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/pt-BR.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/pt-BR.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/pt-BR.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/pt-BR.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/pt-BR.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/pt-BR.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/pt-BR.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/pt-BR.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/pt-BR.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/pt-BR.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/pt-BR.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/pt-BR.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/pt-BR.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/pt-BR.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/pt-BR.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/pt-BR.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/pt-BR.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/pt-BR.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/pt-BR.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/pt-BR.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/pt-BR.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/pt-BR.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/pt-BR.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/pt-BR.json" with { type: "json" }
import pagesPlacesCode from "../places/code/pt-BR.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/pt-BR.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/pt-BR.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/pt-BR.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/pt-BR.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/pt-BR.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/pt-BR.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/pt-BR.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/pt-BR.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/pt-BR.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/pt-BR.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/pt-BR.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/pt-BR.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/pt-BR.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/pt-BR.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/pt-BR.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/pt-BR.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/pt-BR.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/pt-BR.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/pt-BR.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/pt-BR.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/pt-BR.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/pt-BR.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/pt-BR.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/pt-BR.json" with { type: "json" }
import pagesServiceAccount from "../service/account/pt-BR.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/pt-BR.json" with { type: "json" }
import pagesServiceKept from "../service/kept/pt-BR.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/pt-BR.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/pt-BR.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/pt-BR.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/pt-BR.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/pt-BR.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/pt-BR.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/pt-BR.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/pt-BR.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/pt-BR.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/pt-BR.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/pt-BR.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/pt-BR.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/pt-BR.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/pt-BR.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/pt-BR.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/pt-BR.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/pt-BR.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/pt-BR.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/pt-BR.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/pt-BR.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/pt-BR.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/pt-BR.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/pt-BR.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/pt-BR.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/pt-BR.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/pt-BR.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/pt-BR.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/pt-BR.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/pt-BR.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/pt-BR.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/pt-BR.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/pt-BR.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/pt-BR.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/pt-BR.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/pt-BR.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/pt-BR.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/pt-BR.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/pt-BR.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/pt-BR.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/pt-BR.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/pt-BR.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/pt-BR.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/pt-BR.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/pt-BR.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/pt-BR.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/pt-BR.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

export default joinMessages({
  pagesBaseCodeEditorWordsModuleTexts,
  pagesBaseDirectoryEditor,
  pagesBaseDownloads,
  pagesBotsAsksInbox,
  pagesBotsAsksProjects,
  pagesBotsAsks,
  pagesBotsDocuments,
  pagesBotsFacesNames,
  pagesBotsFacesPortrait,
  pagesBotsFaces,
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
  pagesPlacesChatProjects,
  pagesPlacesChat,
  pagesPlacesCodeHandoff,
  pagesPlacesCodeHome,
  pagesPlacesCodeLayout,
  pagesPlacesCodeProjectPage,
  pagesPlacesCode,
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
