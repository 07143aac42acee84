/*
 * Puts the form into the gallery in several states: empty, filled in, answered, as JSON, in a
 * narrow place and with two actions. The examples share one wrapper, `Form`, which sets the page
 * around the form and supplies a schema, an action and a submit handler, and they pass only what
 * differs.
 */
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { ExamplePage } from "../../message-parts/examples/ExamplePage.tsx"
import { InlineUserInputContainer } from "../../message-parts/index.ts"
import { delivery, openDay, openDayAnswer } from "./examples/schemas.ts"
import { UniversalInputForm, type UniversalInputFormProps } from "./UniversalInputForm.tsx"

function Form(props: Partial<UniversalInputFormProps>) {
  // The given props are spread after the defaults, so an example can replace each of them. The
  // default handler always rejects, so submitting shows how the form deals with a failure.
  return (
    <ExamplePage>
      <div className="max-w-measure">
        <InlineUserInputContainer>
          <UniversalInputForm
            schema={openDay}
            isReadOnly={false}
            actions={[{ label: "Start" }]}
            onSubmit={() => Promise.reject(new Error("offline"))}
            {...props}
          />
        </InlineUserInputContainer>
      </div>
    </ExamplePage>
  )
}

/**
 * Runs of 200 and 99 letters have no space to break at.
 */
const unreadable = {
  ...openDayAnswer,
  size: "xl",
  name: "a".repeat(200),
  helpers: ["b".repeat(99)]
}

/**
 * One word stands in as title, description, example, option and even property name. The default of
 * `size` is the doubled word, which is also among its options.
 */
const word = "Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"
const longWords = {
  type: "object",
  required: ["name"],
  properties: {
    name: { type: "string", title: word, description: word, examples: [word] },
    size: { enum: [word, `${word}${word}`], default: `${word}${word}` },
    isMember: { type: "boolean", title: word, description: word },
    [word]: { type: "object", properties: { rooms: { type: "array", items: { enum: [word] } } } }
  }
}

export default {
  title: "Forms from a schema",
  examples: {
    "Every kind of field": () => <Form />,
    "Filled in": () => <Form defaultValue={openDayAnswer} />,
    Answered: () => <Form isReadOnly defaultValue={openDayAnswer} />,
    "Answered, with long words": () => <Form isReadOnly defaultValue={unreadable} />,
    "Long words, in a narrow place": () => (
      <div className="w-72">
        <Form schema={longWords} />
      </div>
    ),
    "As JSON": () => <Form schema={delivery} />,
    "As JSON, answered": () => <Form schema={delivery} isReadOnly defaultValue={{ shop: 3 }} />,
    "Two ways to answer": () => (
      <Form
        schema={{ properties: { reason: { type: "string" } } }}
        actions={[{ label: "Accept" }, { label: "Decline" }]}
      />
    )
  }
} satisfies GallerySection
