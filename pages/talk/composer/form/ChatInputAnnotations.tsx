/*
 * Shows two fields of the form, annotations and review comments, as one list, and writes each edit
 * or removal back to both.
 */
import { useContext } from "react"
import { AnnotationList } from "../annotations/AnnotationList.tsx"
import { toAnnotationView, toCommentView } from "../annotations/AnnotationView.ts"
import { CommentPlaceContext } from "../annotations/CommentPlaceContext.ts"
import { useChatInputFormController } from "./useChatInputFormController.ts"

/** The comments that go with the message: on earlier messages, and on documents. */
export function ChatInputAnnotations() {
  const annotations = useChatInputFormController({ name: "annotations" }).field
  const comments = useChatInputFormController({ name: "reviewComments" }).field
  const findPlace = useContext(CommentPlaceContext)
  // The list hands back only an id, so the change is tried on both fields and touches whichever
  // holds it. Ids must therefore be distinct across the two. One field keeps the text as
  // `comment`, the other as `instruction`.
  const change = (id: string, text: string) => {
    annotations.onChange(
      annotations.value.map((one) => (one.id === id ? { ...one, comment: text } : one))
    )
    comments.onChange(
      comments.value.map((one) => (one.id === id ? { ...one, instruction: text } : one))
    )
  }
  const remove = (id: string) => {
    annotations.onChange(annotations.value.filter((one) => one.id !== id))
    comments.onChange(comments.value.filter((one) => one.id !== id))
  }
  return (
    <AnnotationList
      items={[
        ...annotations.value.map(toAnnotationView),
        ...comments.value.map((comment) =>
          Object.assign(toCommentView(comment), { onShowPlace: findPlace(comment) })
        )
      ]}
      onInstructionChange={change}
      onRemove={remove}
      className="px-2 pb-1"
    />
  )
}
