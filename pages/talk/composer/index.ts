export { AnnotationCards } from "./annotations/AnnotationCards.tsx"
export { SimplifiedAnnotationDraftForm } from "./annotations/AnnotationDraftForm.tsx"
export { AnnotationList, type AnnotationListProps } from "./annotations/AnnotationList.tsx"
export { CommentPlaceContext, type FindCommentPlace } from "./annotations/CommentPlaceContext.ts"
export {
  ChatInputEditorExtensionsContext,
  type ChatInputEditorExtensions
} from "./chips/chipContexts.ts"
export { MentionPill } from "./chips/MentionPill.tsx"
export { type PluginMention, PluginMentionsProvider } from "./chips/PluginMentions.tsx"
export { ReadOnlyEditorContent } from "./chips/ReadOnlyEditorContent.tsx"
export type { EditorContent, TextRun, ChipRun, SlashNodeAttrs } from "./content/EditorContent.ts"
export { buildSkillSlashNodeAttrs } from "./content/buildSkillSlashNodeAttrs.ts"
export {
  CHIP_KINDS,
  chipText,
  HOST_SLASH_NODE_SUBTYPE_PREFIX,
  KIVET_MENTION_SUBTYPE
} from "./content/chipKinds.ts"
export {
  EMPTY_SLASH_NODE_ATTRS,
  INLINE_ATOM_TRAILING_SPACE,
  OPENS_AFTER_CHIP,
  slashAttrsOf
} from "./content/composerSchema.ts"
export {
  contentChunkExtendedToEditorContent,
  editorContentToContentChunkExtended,
  inlineEntityToSlashNodeAttrs
} from "./content/contentChunks.ts"
export { typedEditorContent } from "./content/typedEditorContent.ts"
export { AnimatedChatTitle } from "./custom-emoji/title/AnimatedChatTitle.tsx"
export { CustomEmojiTitleInput } from "./custom-emoji/title/CustomEmojiTitleInput.tsx"
export { buildWorkLandingKnowledgeReaderMessage } from "./defaults/buildWorkLandingKnowledgeReaderMessage.ts"
export {
  getNewChatComposerDefaults,
  type DefaultPlugin,
  type DefaultSkill
} from "./defaults/getNewChatComposerDefaults.ts"
export {
  appendStoredWorkLandingReviewComment,
  getRestoredWorkComposerDefaults,
  getRestoredWorkComposerDefaultValues,
  workLandingComposerStateSchema,
  type WorkLandingComposerState
} from "./defaults/workLandingComposerState.ts"
export { addToDraft } from "./drafts/addToDraft.ts"
export { isEmptyDraft, type DraftContent } from "./drafts/DraftContent.ts"

export { getPromptHistory } from "./drafts/getPromptHistory.ts"
export { draftNewSession, getNewSessionDraftName } from "./drafts/newSessionDraft.ts"

export { composerDrafts, type ComposerDrafts } from "./drafts/composerDrafts.ts"
export { readDraft, writeDraft } from "./drafts/readDraft.ts"
export { moveChatDraft, useChatDraft } from "./drafts/useChatDraft.ts"
export { useEditor } from "./editor/EditorContext.ts"
export { InternalRichTextEditor } from "./editor/InternalRichTextEditor.tsx"
export type { RichTextEditorHandle } from "./editor/RichTextEditorHandle.ts"
export { readFiles } from "./editor/paste/createPasteHandlers.ts"
export { AttachedFile, FileContentContext } from "./form/AttachedFiles.tsx"
export { ChatInput } from "./form/ChatInput.tsx"
export { ChatInputContainer } from "./form/ChatInputContainer.tsx"
export { useChatComposer, useHasMessage } from "./form/ChatInputContext.ts"
export type { ChatInputHandle } from "./form/ChatInputHandle.ts"
export type { ChatInputNotice } from "./settings/ChatInputNotification.tsx"
export { useOfflineNotification } from "./settings/useOfflineNotification.tsx"
export { ChatInputProvider, useChatInput } from "./form/ChatInputProvider.tsx"
export type { IntegrationsChange } from "./form/IntegrationsProviderInternal.tsx"
export { coerceSubmitPayloadByMode } from "./form/coerceSubmitPayloadByMode.ts"
export { isFieldInUse, isOverlayInUse } from "./form/isOverlayInUse.ts"
export { isBlank, joinMessages } from "./content/joinMessages.ts"
export { KivetMentionPortrait } from "./form/KivetMentionPortrait.tsx"
export { readTypedText } from "./form/readTypedText.ts"
export { sendWithComments } from "./form/sendWithComments.ts"
export { useChatInputFormController } from "./form/useChatInputFormController.ts"
export type { Annotation } from "./input-data/Annotation.ts"
export type { AnswerMode, ChatInputData } from "./input-data/ChatInputData.ts"
export {
  type ChatInputFile,
  getLocalFilePreviewUrl,
  buildUploadedLocalFile,
  type LocalFile,
  type UploadReference,
  getFileId
} from "./input-data/ChatInputFile.ts"
export {
  FORM_DEFAULT_VALUES,
  type ChosenItem,
  type ChatInputRecord,
  type WorkModelSelection
} from "./input-data/ChatInputRecord.ts"
export type { ReviewComment, TextPassage } from "./input-data/ReviewComment.ts"
export { editorContentSchema } from "./input-data/schemas.ts"
export { ComposerMentionMenu, type ComposerMentionRow } from "./menus/ComposerMentionMenu.tsx"
export { useMentionTrigger, type MentionTrigger } from "./menus/useMentionTrigger.ts"
export { ChatInputSettingsMenu } from "./menus/ChatInputSettingsMenu.tsx"
export {
  normalizeHostPluginSearchItems,
  normalizeHostSkillSearchItems
} from "./menus/normalizeSearchItems.ts"
export type { SlashCommandItem } from "./menus/SlashCommandItem.ts"
export { SlashCommandMenu } from "./menus/SlashCommandMenu.tsx"
export { makeOmitDisabledSettings } from "./menus/makeOmitDisabledSettings.ts"
export { toRegistrySkill } from "./menus/toRegistrySkill.ts"
export { useGetChatToolLabel } from "./menus/useGetChatToolLabel.ts"
export {
  ApprovalPolicyIcon,
  ModelPickerHeading,
  ModelPickerSelectedCheck,
  ModelPickerSeparator
} from "./model-controls/modelPickerPieces.tsx"
export { ReasoningEffortLabel } from "./model-controls/ReasoningEffortLabel.tsx"
export { ModelControls } from "./model-controls/ModelControls.tsx"
export {
  agenticFastFeature,
  agenticHarnessFeature,
  applyAnswerModeToChatFeatures,
  deepResearchFeature,
  isReasoningFeature,
  normalizeWorkModeFeatures
} from "./model-controls/answerModeFeatures.ts"
export { isSameOskaWorkModelSelection } from "./model-controls/workModels.ts"
export {
  CHAT_INPUT_SETTINGS,
  type ChatInputSettings,
  getAvailableToolsAsRecord,
  isSettingWrite,
  type ListedElsewhere,
  type SubMenuCallbacks
} from "./settings/ChatInputSettings.ts"
export { getComposerFeatureSettings, withCodeCommands } from "./settings/codeComposerSettings.ts"
export { useDocumentLibraryCreatePermission } from "./settings/useDocumentLibraryCreatePermission.ts"
export { useChatInputSettings } from "./settings/useChatInputSettings.ts"
export {
  ChatInputSuggestions,
  type ChatInputSuggestionsHandle
} from "./suggestions/ChatInputSuggestions.tsx"
export {
  emptyProgress,
  type AnswerProgress,
  recordAnswer,
  toggleSelection
} from "./suggestions/answerProgress.ts"
export { useAskUserQuestionFlow } from "./suggestions/useAskUserQuestionFlow.ts"
