// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/uk.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/uk.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/uk.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/uk.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/uk.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/uk.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/uk.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/uk.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/uk.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/uk.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/uk.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/uk.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/uk.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/uk.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/uk.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/uk.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/uk.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/uk.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/uk.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/uk.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/uk.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/uk.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/uk.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/uk.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/uk.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/uk.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/uk.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/uk.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/uk.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/uk.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/uk.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/uk.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/uk.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/uk.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/uk.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/uk.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/uk.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/uk.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/uk.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/uk.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/uk.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/uk.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/uk.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/uk.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/uk.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/uk.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/uk.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/uk.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/uk.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/uk.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/uk.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/uk.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/uk.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/uk.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/uk.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/uk.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/uk.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/uk.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/uk.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/uk.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/uk.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/uk.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/uk.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/uk.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/uk.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/uk.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/uk.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/uk.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/uk.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/uk.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/uk.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/uk.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/uk.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/uk.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/uk.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/uk.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/uk.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/uk.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/uk.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/uk.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/uk.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/uk.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/uk.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/uk.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/uk.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/uk.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/uk.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/uk.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/uk.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/uk.json" with { type: "json" }
import pagesPlacesCode from "../places/code/uk.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/uk.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/uk.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/uk.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/uk.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/uk.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/uk.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/uk.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/uk.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/uk.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/uk.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/uk.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/uk.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/uk.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/uk.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/uk.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/uk.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/uk.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/uk.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/uk.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/uk.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/uk.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/uk.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/uk.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/uk.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/uk.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/uk.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/uk.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/uk.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/uk.json" with { type: "json" }
import pagesServiceAccount from "../service/account/uk.json" with { type: "json" }
import pagesServiceKept from "../service/kept/uk.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/uk.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/uk.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/uk.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/uk.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/uk.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/uk.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/uk.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/uk.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/uk.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/uk.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/uk.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/uk.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/uk.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/uk.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/uk.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/uk.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/uk.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/uk.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/uk.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/uk.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/uk.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/uk.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/uk.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/uk.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/uk.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/uk.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/uk.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/uk.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/uk.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/uk.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/uk.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/uk.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/uk.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/uk.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/uk.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/uk.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/uk.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/uk.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/uk.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/uk.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/uk.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/uk.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/uk.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/uk.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/uk.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/uk.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Each shorthand entry passes one imported JSON module under its binding name, and that name
 * follows the folder path: "../bots/asks/inbox/uk.json" becomes pagesBotsAsksInbox, and
 * "#shared/i18n/texts/menus/uk.json" becomes sharedI18nTextsMenus. Folding the path into the key
 * keeps folders with the same last name apart, such as pagesBotsDocuments and
 * pagesPlacesBotsDocuments. An import reaches the joined catalogue only if it is also listed here,
 * so a new text folder needs both lines, which running the generate script again writes. The pt-BR
 * catalogue hands joinMessages the same kind of record, but keyed by file path, because
 * import.meta.glob builds it. The imports are static, so the texts are loaded before this call
 * runs.
 */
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
  pagesCodingDocksPullRequests,
  pagesCodingDocks,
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
  pagesEditorsSlidesRail,
  pagesEditorsSlidesSelection,
  pagesEditorsSlides,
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
  pagesPlacesBotProjectsRoom,
  pagesPlacesBotProjectsTabs,
  pagesPlacesBotProjects,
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
  pagesPlacesCodeSelfReview,
  pagesPlacesCodeSessionPage,
  pagesPlacesCode,
  pagesPlacesConnectorsDetail,
  pagesPlacesConnectors,
  pagesPlacesCustomEmojis,
  pagesPlacesKnowledge,
  pagesPlacesLibraries,
  pagesPlacesMeetingsChat,
  pagesPlacesMeetingsList,
  pagesPlacesMeetingsPage,
  pagesPlacesMeetingsSeries,
  pagesPlacesMeetingsSetup,
  pagesPlacesMeetings,
  pagesPlacesMemories,
  pagesPlacesPluginsLocal,
  pagesPlacesPlugins,
  pagesPlacesSettingsDictation,
  pagesPlacesSettingsLocalCodingStorage,
  pagesPlacesSettingsLocalCoding,
  pagesPlacesSettingsMeetings,
  pagesPlacesSettingsPersonalization,
  pagesPlacesSettingsSharedFolders,
  pagesPlacesSettings,
  pagesPlacesSharedCanvases,
  pagesPlacesSkillsLocal,
  pagesPlacesSkills,
  pagesPlacesTasks,
  pagesPlacesWebApps,
  pagesServiceAccountDialogs,
  pagesServiceAccountMenu,
  pagesServiceAccountSignIn,
  pagesServiceAccount,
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
  pagesTalkMessagePartsReferences,
  pagesTalkMessageParts,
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
