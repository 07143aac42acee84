import { useTranslations } from "../../../base/i18n/index.ts"

/** The texts around comments on a passage. */
export const useTextAnnotationTranslations = () => useTranslations("ChatUi.text_annotations")

export type TextAnnotationTranslations = ReturnType<typeof useTextAnnotationTranslations>
