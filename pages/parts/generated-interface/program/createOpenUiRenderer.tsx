import "./keepInspectorAway.ts"
import {
  createLibrary,
  defineComponent,
  reactive,
  Renderer,
  useIsStreaming,
  useStateField,
  type DefinedComponent,
  type ParseResult
} from "@openuidev/react-lang"
import {
  useCallback,
  useContext,
  useMemo,
  useState,
  type ComponentType,
  type ReactNode
} from "react"
import { z } from "zod"
import {
  componentSpecs,
  inputSpecs,
  type ComponentSpec
} from "#shared/records/generated-ui/componentSpecs.ts"
import { describeForModel } from "#shared/records/generated-ui/describeForModel.ts"
import { LLMCarousel } from "../carousel/LLMCarousel.tsx"
import { createLlmComponents, type HostLinks } from "../components/createLlmComponents.ts"
import { IsUnfinishedContext, MissingPart } from "../components/MissingPart.tsx"
import { withCheckedProps } from "../components/withCheckedProps.tsx"
import type { OpenUiPlace } from "../input-state/createOpenUiStateStore.ts"
import { OpenUiStateContext } from "../input-state/OpenUiStateProvider.tsx"
import { LLMChecklist } from "../inputs/LLMChecklist.tsx"
import { LLMNumberInput } from "../inputs/LLMNumberInput.tsx"
import { LLMSelect } from "../inputs/LLMSelect.tsx"
import { LLMSlider } from "../inputs/LLMSlider.tsx"
import type { LLMImageProps } from "../pictures/LLMImage.tsx"
import { countProgramParts, MAX_PROGRAM_PARTS } from "./countProgramParts.ts"
import { dropFloatNoise } from "./dropFloatNoise.ts"
import { unwrapFieldValues } from "./unwrapFieldValues.ts"

interface HostComponents extends HostLinks {
  readonly Image: ComponentType<LLMImageProps>
}

export interface OpenUiRendererProps {
  readonly program: string
  /** More of the program is to come. */
  readonly isStreaming: boolean
  /** Under which what is entered is kept. */
  readonly blockKey: string
  readonly place?: OpenUiPlace | undefined
  /** Stands for a program that describes nothing to show. */
  readonly fallback: ReactNode
}

/** Draws interfaces that a model wrote as programs. They can use what is on the page, and nothing else. */
export function createOpenUiRenderer({ Image, ...links }: HostComponents) {
  const components = {
    ...createLlmComponents(links),
    Image: withCheckedProps(componentSpecs.Image, Image)
  }
  const { Checklist: _, ...parts } = componentSpecs
  const library = createLibrary({
    components: [
      ...Object.entries(parts).map(([name, spec]) =>
        definePart(name, spec, components[name as keyof typeof components])
      ),
      definePart(
        "Carousel",
        inputSpecs.Carousel,
        withCheckedProps(inputSpecs.Carousel, LLMCarousel)
      ),
      defineInput("Checklist", componentSpecs.Checklist, LLMChecklist),
      defineInput("NumberInput", inputSpecs.NumberInput, LLMNumberInput),
      defineInput("Select", inputSpecs.Select, LLMSelect),
      defineInput("Slider", inputSpecs.Slider, LLMSlider)
    ]
  })

  return function OpenUiRenderer(props: OpenUiRendererProps) {
    const { program, isStreaming, blockKey, place, fallback } = props
    const store = useContext(OpenUiStateContext)
    const [initialState] = useState(() => store?.read(blockKey))
    const [isEmpty, setIsEmpty] = useState(false)
    const [lacksParts, setLacksParts] = useState(false)
    const isTooLarge = useMemo(() => countProgramParts(program) > MAX_PROGRAM_PARTS, [program])
    const save = useCallback(
      (state: Record<string, unknown>) =>
        store?.save(blockKey, { values: unwrapFieldValues(state), place }),
      [store, blockKey, place]
    )
    if (isTooLarge || (isEmpty && !isStreaming)) return fallback
    return (
      // Without a provider of tools, a program reaches nothing by itself.
      <div className="generated-interface">
        <IsUnfinishedContext value={isStreaming}>
          <Renderer
            response={program}
            library={library}
            isStreaming={isStreaming}
            {...(initialState && { initialState })}
            onStateUpdate={save}
            onParseResult={(result) => {
              setIsEmpty(!result?.root && !result?.rootExpression)
              setLacksParts(result !== null && hasGaps(result))
            }}
            onError={ignoreSlips}
            // Nothing is loaded.
            queryLoader={<></>}
            publishObservability={false}
          />
          {lacksParts && <MissingPart />}
        </IsUnfinishedContext>
      </div>
    )
  }
}

/** Whether it names parts that it doesn't describe, or components that there aren't. */
const hasGaps = ({ meta: { unresolved, errors } }: ParseResult): boolean =>
  unresolved.length > 0 || errors.some(({ code }) => code === "unknown-component")

/** A part that fails is left out. */
function ignoreSlips(): void {}

function definePart(name: string, spec: ComponentSpec, Part: ComponentType<any>): DefinedComponent {
  const { description, props, hasChildren } = spec
  return defineComponent({
    name,
    description: describeForModel(description, props),
    // Programs write the children first.
    props: z.object({ ...(hasChildren && { children: z.any() }), ...acceptAll(props) }),
    component({ props: { children, ...given }, renderNode }) {
      const shown = Object.entries(given).map(([prop, value]) => [prop, dropFloatNoise(value)])
      return <Part {...Object.fromEntries(shown)}>{renderNode(dropFloatNoise(children))}</Part>
    }
  })
}

/**
 * The places of the props, whatever comes in them: the package would leave out what doesn't fit, down to single
 * slices of a pie, and say nothing. `withCheckedProps` looks at them.
 */
const acceptAll = (props: z.ZodObject) =>
  Object.fromEntries(Object.keys(props.shape).map((name) => [name, z.any().optional()]))

function defineInput(name: string, spec: ComponentSpec, Input: ComponentType<any>) {
  const { description, props } = spec
  const Checked = withCheckedProps({ ...spec, props: props.extend(boundProps) }, Input)
  return defineComponent<z.ZodObject>({
    name,
    description: describeForModel(description, props),
    // A program may give one of its variables as the value, which then follows the input.
    props: z.object({ ...acceptAll(props), value: reactive(z.any().optional()) }),
    component: function BoundInput({ props: { name: field, value: bound, ...given } }) {
      const { value, setValue } = useStateField(typeof field === "string" ? field : name, bound)
      const isDisabled = useIsStreaming()
      return (
        <Checked
          {...given}
          name={field}
          value={value}
          onValueChange={setValue}
          isDisabled={isDisabled}
        />
      )
    }
  })
}

const boundProps = { onValueChange: z.any(), isDisabled: z.boolean() }
