/*
 * Shows the form that creates a library together with its crawler, and submits it. Fields hold
 * what was typed; the schema turns this into a normalized address, a trimmed name and real
 * numbers, and those results are what the submit handler receives. The handler drops what only the
 * form needs, sends the rest, and opens the new library if the page is still shown. The library's
 * id is made here before the first attempt, so repeated submits carry the same one.
 */
import { useMutation } from "@tanstack/react-query"
import { useMemo, useState } from "react"
import { useFormState } from "react-hook-form"
import { z } from "zod"
import {
  MAX_CRAWL_DEPTH,
  MAX_CRAWLED_PAGES,
  type RefreshSchedule
} from "#shared/service/libraryCrawler.ts"
import {
  IconGlobe,
  PageLayout,
  SivoButton,
  SivoForm,
  SivoFormField,
  SivoInput,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSwitch,
  SivoSwitchContainer,
  SivoSwitchDescription,
  SivoSwitchLabel,
  toast,
  useIsShown,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { PathStep } from "../../../service/routes/index.ts"
import { useDocumentLibraryCreatePermission } from "../../../talk/composer/index.ts"
import { getLibraryPath, LIBRARIES_PATH } from "../libraryPaths.ts"
import { refreshLibraryLists } from "../reads.ts"
import { normalizeWebpageUrl } from "../webpages/normalizeWebpageUrl.ts"
import { CrawlerUrlFilterInput } from "./CrawlerUrlFilterInput.tsx"
import { getFirstFormErrorMessage } from "./getFirstFormErrorMessage.ts"
import type { UrlFilterRule } from "./urlFilterRules.ts"

/**
 * Also the order in which the options are offered.
 */
const schedules: readonly RefreshSchedule[] = ["never", "daily", "weekly", "monthly"]

interface CrawlerFormValues {
  readonly libraryName: string
  readonly websiteUrl: string
  /** As typed. */
  readonly maxPages: string
  /**
   * Text as well; the schema converts it to a number.
   */
  readonly maxDepth: string
  readonly urlFilterRules: readonly UrlFilterRule[]
  readonly refreshSchedule: RefreshSchedule
  readonly headless: boolean
}

/**
 * The numbers are given as strings because they fill text inputs. The address and name start empty
 * and have to be filled in before the form passes.
 */
const defaultValues: CrawlerFormValues = {
  libraryName: "",
  websiteUrl: "",
  maxPages: "100",
  maxDepth: "3",
  urlFilterRules: [],
  refreshSchedule: "weekly",
  headless: false
}

/** Makes a library that fills with a website. */
export function CrawlerConfigPage() {
  const t = useTranslations("Libraries.crawler")
  const { push } = useAppNavigationActions()
  const { canCreate, isCreatePermissionDenied } = useDocumentLibraryCreatePermission()
  // Rebuilt when the translations change, since the error messages are baked into the schema.
  const schema = useMemo(() => createSchema(t), [t])
  // A field is first validated when it is left, and from then on at each change.
  const form = useSivoForm({ schema, defaultValues, mode: "onTouched" })
  const { isSubmitting, errors, submitCount } = useFormState({ control: form.control })
  // Sent again, it is the same library.
  const [id] = useState(() => crypto.randomUUID())
  // Read through `current` after the request, so it tells whether the page is shown at that moment
  // rather than when the submit began.
  const isShown = useIsShown()
  const { mutateAsync } = useMutation(
    procedureUtils.library.createWithCrawler.mutationOptions({
      // Runs after a failure as well as after a success.
      onSettled: () => refreshLibraryLists()
    }),
    queryClient
  )
  const create = async ({ libraryName, ...settings }: z.infer<typeof schema>): Promise<void> => {
    // The button is disabled on the same condition; this stops a submit that comes about in
    // another way.
    if (!canCreate) return
    // The ids of the rules serve the list in the form, so only operator and value are sent.
    const urlFilterRules = settings.urlFilterRules.map(({ operator, value }) => ({
      operator,
      value
    }))
    try {
      await mutateAsync({ ...settings, id, name: libraryName, urlFilterRules })
    } catch {
      // An error set on a form that is no longer shown would go unseen, so a toast carries it
      // then.
      if (isShown.current) form.setError("root", { type: "failed", message: t("failed") })
      else toast.error(t("failed"))
      // Ends without navigating. The values stay in the form, and another submit uses the same id.
      return
    }
    // Whoever has gone on meanwhile stays there.
    if (isShown.current) push(`${getLibraryPath(id)}?view=website`)
  }
  // Object keys keep the order in which the schema lists its fields, so this order picks the error
  // to show.
  const fieldsInOrder = Object.keys(schema.shape) as (keyof CrawlerFormValues)[]
  // Before the first submit there is no summary beside the button. After it, if both the address
  // and the depth are wrong, the address's message is shown, being earlier in the schema.
  const firstError =
    submitCount > 0
      ? getFirstFormErrorMessage(fieldsInOrder.map((name) => errors[name]))
      : undefined
  // The submit button follows `canCreate`, while the explanation appears only on an actual denial.
  // The summary of field errors gives way when the form has a root error, such as a failed
  // request.
  return (
    <PageLayout variant="compact" className="h-full">
      <PageLayout.TopBar>
        <PathStep href={LIBRARIES_PATH} label={t("back")} />
      </PageLayout.TopBar>
      <PageLayout.Header icon={IconGlobe}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        <SivoForm form={form} onSubmit={create} className="max-w-120 grid-cols-1">
          <SivoFormField
            form={form}
            name="websiteUrl"
            label={t("websiteUrl")}
            helper={t("websiteUrl_help")}
          >
            <SivoInput
              {...form.register("websiteUrl")}
              autoFocus
              dir="ltr"
              inputMode="url"
              maxLength={2000}
              placeholder={t("websiteUrl_placeholder")}
            />
          </SivoFormField>
          <SivoFormField form={form} name="libraryName" label={t("libraryName")}>
            <SivoInput
              {...form.register("libraryName")}
              dir="auto"
              maxLength={200}
              placeholder={t("libraryName_placeholder")}
            />
          </SivoFormField>
          <div className="grid gap-3 sm:grid-cols-2">
            <SivoFormField form={form} name="maxPages" label={t("maxPages")}>
              <SivoInput {...form.register("maxPages")} inputMode="numeric" />
            </SivoFormField>
            <SivoFormField form={form} name="maxDepth" label={t("maxDepth")}>
              <SivoInput {...form.register("maxDepth")} inputMode="numeric" />
            </SivoFormField>
          </div>
          <SivoFormField
            form={form}
            name="urlFilterRules"
            label={t("rules")}
            helper={t("rules_help")}
          >
            {({ field: { value, onChange } }) => (
              <CrawlerUrlFilterInput rules={value} onChange={onChange} />
            )}
          </SivoFormField>
          <SivoFormField form={form} name="refreshSchedule" label={t("refreshSchedule")}>
            {({ field: { value, onChange } }) => (
              <SivoSelect value={value} onValueChange={onChange}>
                <SivoSelectTrigger className="w-40" />
                <SivoSelectContent>
                  {schedules.map((schedule) => (
                    <SivoSelectItem key={schedule} value={schedule}>
                      {t(`schedules.${schedule}`)}
                    </SivoSelectItem>
                  ))}
                </SivoSelectContent>
              </SivoSelect>
            )}
          </SivoFormField>
          <SivoFormField form={form} name="headless">
            {({ field: { value, onChange, ...field } }) => (
              <SivoSwitchContainer>
                <SivoSwitch {...field} checked={value} onCheckedChange={onChange} />
                <SivoSwitchLabel>{t("headless")}</SivoSwitchLabel>
                <SivoSwitchDescription>{t("headless_help")}</SivoSwitchDescription>
              </SivoSwitchContainer>
            )}
          </SivoFormField>
          {isCreatePermissionDenied && <p className="text-muted">{t("not_allowed")}</p>}
          <div className="flex flex-wrap items-center gap-3">
            <SivoButton type="submit" isLoading={isSubmitting} isDisabled={!canCreate}>
              {t("submit")}
            </SivoButton>
            {firstError !== undefined && !errors.root && (
              <span className="text-ui-sm text-danger">{firstError}</span>
            )}
          </div>
        </SivoForm>
      </PageLayout.Content>
    </PageLayout>
  )
}

const createSchema = (t: ReturnType<typeof useTranslations<"Libraries.crawler">>) =>
  // In the order of the page, so that the first error is the topmost.
  z.object({
    websiteUrl: z.string().transform((text, context) => {
      // The normalized address replaces the typed one in the submitted values. A null result adds
      // an issue, which makes the parse fail; `z.NEVER` merely satisfies the return type.
      const url = normalizeWebpageUrl(text)
      if (url !== null) return url
      context.addIssue({ code: "custom", message: t("errors.websiteUrl") })
      return z.NEVER
    }),
    libraryName: z.string().trim().min(1, t("errors.libraryName")),
    maxPages: wholeNumber(1, MAX_CRAWLED_PAGES, t("errors.maxPages", { max: MAX_CRAWLED_PAGES })),
    maxDepth: wholeNumber(0, MAX_CRAWL_DEPTH, t("errors.maxDepth", { max: MAX_CRAWL_DEPTH })),
    urlFilterRules: z.custom<readonly UrlFilterRule[]>(),
    refreshSchedule: z.custom<RefreshSchedule>(),
    headless: z.boolean()
  })

/**
 * Turns typed text into an integer between `min` and `max`, both included, with one message for
 * every way to fail. " 12 " becomes 12, while "1.5", "-3" and an empty text fail the pattern. The
 * pattern has to come before the conversion: `Number("")` is 0, which would otherwise pass as a
 * valid depth.
 */
const wholeNumber = (min: number, max: number, message: string) =>
  z
    .string()
    .regex(/^\s*\d+\s*$/, message)
    .transform(Number)
    .pipe(z.int(message).min(min, message).max(max, message))
