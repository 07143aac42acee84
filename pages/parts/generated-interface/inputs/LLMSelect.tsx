/*
 * Draws a choice of one string, either as a row of toggles or as a menu. The number and the total
 * length of the options decide which. Both forms read and write the same value from
 * `useEnteredValue`, so the choice survives a change from one form to the other.
 */
import {
  SivoField,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoToggleGroup,
  SivoToggleGroupItem
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useEnteredValue, type EnteredValue } from "./useEnteredValue.ts"

interface LLMSelectProps extends EnteredValue<string> {
  readonly label: string
  readonly options: readonly string[]
}

/** So many letters stand side by side in the narrowest window. */
const MOST_LETTERS_IN_A_ROW = 28

/** A few short options lie open, more are a menu. */
export function LLMSelect({ label, options: given, isDisabled, ...entered }: LLMSelectProps) {
  const t = useTranslations("GeneratedInterface")
  const [value = "", setValue] = useEnteredValue(entered)
  // An option is its own React key and value, so duplicates go. An empty one goes too, as an empty
  // text stands for no choice.
  const options = [...new Set(given)].filter(Boolean)
  if (options.length === 0) return null
  // Three options of 9 letters make 27 and stay in a row; three of 10 make 30 and become a menu,
  // as do five of whatever length.
  const isRow = options.length <= 4 && options.join("").length <= MOST_LETTERS_IN_A_ROW
  return (
    <SivoField label={label} keepsMessageLine={false} className="max-w-full min-w-0">
      {isRow ? (
        <SivoToggleGroup value={value} onValueChange={setValue} isDisabled={isDisabled}>
          {options.map((option) => (
            <OptionItem key={option} option={option} />
          ))}
        </SivoToggleGroup>
      ) : (
        <SivoSelect value={value} onValueChange={setValue} disabled={isDisabled ?? false}>
          <SivoSelectTrigger placeholder={t("select")} className="w-60 max-w-full" />
          <SivoSelectContent>
            {options.map((option) => (
              <SivoSelectItem key={option} value={option}>
                {option}
              </SivoSelectItem>
            ))}
          </SivoSelectContent>
        </SivoSelect>
      )}
    </SivoField>
  )
}

function OptionItem({ option }: { readonly option: string }) {
  return (
    <SivoToggleGroupItem
      value={option}
      className="data-[state=on]:text-brand data-[state=on]:hover:text-brand"
    >
      {option}
    </SivoToggleGroupItem>
  )
}
