import { computed, onScopeDispose, reactive, type Ref, ref, watch } from 'vue'
import { deepClone, deepEqual } from '@/core/format/deep-equal'
import type { Id } from '@/core/format/id'
import { markTopPage } from '@/core/page/top-page'
import { createErrand, type Errand, mayHaveArrived } from '@/core/request/errand'
import { markSession } from '@/core/session/current-user'
import { type DialogOptions, modal, toast, toastOk } from '@/core/ui/feedback'
import { untilAppShown } from '@/platform/app-lifecycle'
import { onPageHide, onPageReturn, onPageShow, pageStack, usePage } from '@/platform/pages'
import { showSnackbar } from '@/platform/snackbar'
import { useControlChecks } from './control-checks'
import { useFormCheck } from './form-check'
import { openFormDraft } from './form-draft'
import { type AgreedValues, createFields, type FieldUnits } from './form-fields'
import { useLeaveGuard } from './leave-guard'
import { withSubmit } from './submit'
import { type SubmitGuardOptions, type SubmitGuard, createSubmitGuard } from './submit-guard'
import type { ValidationRules } from './validators'

export interface FormOptionsBase<Form, Answer> extends SubmitGuardOptions {
  initialValues: Form
  rules: ValidationRules<Form>
  /** Opens the step or section that contains the field, so that the user sees its error. */
  openField?: (field: keyof Form & string) => void
  /** A confirmation dialog to show before sending. */
  ask?: DialogOptions | ((form: Form) => DialogOptions)
  /**
   * Sends the values. Pass `errand` on to every function of `api/` that writes. If this rejects, the user must already
   * have seen an error message.
   */
  send: (form: Form, errand: Errand) => Promise<Answer>
  /** For edits: fetches the record's current values. Fields that the user has not changed are sent with these. */
  fetchLatest?: () => Promise<Partial<Form>>
  /** The message after a success. Leave it out if `leave` shows one. */
  success?: string | ((form: Form, answer: Answer) => string)
  /**
   * Runs after a success, once the user has had time to read the message, and usually leaves the page. Without it, the
   * form stays open. Its own messages should go through `successTextFor`, which changes them if the answer may be an
   * old one.
   */
  leave?: (form: Form, answer: Answer, successTextFor: SubmitGuard['successTextFor']) => unknown
  /**
   * Replaces the question that is asked before unsent changes are lost. Resolves to true to leave. `unconfirmedText`
   * warns that the last submission may have arrived; '' if there is no such doubt.
   */
  askToLeave?: (unconfirmedText: string) => Promise<boolean>
  /**
   * Part of the key under which the draft is stored, such as `cancel-12`. Needed if the page's address does not tell
   * which record the form is about.
   */
  draftKey?: string
  /**
   * For forms with a draft in the back end (草稿): see `useDraft`. Once that has an `id`, the phone only stores what was
   * not saved, and `useDraft` restores it. Not for forms with `secrets`.
   */
  savedDraft?: {
    id: Ref<Id | null>
    isDraftLoading: Ref<boolean>
    /** The newest content of the draft. Undefined if the back end has it. */
    unsaved: () => object | undefined
    giveUp: () => void
  }
  /** Fields with ID numbers, bank card numbers, passwords or codes. They are never stored on the phone. */
  secrets?: readonly (keyof Form & string)[]
  /** Fields to store with the typed values even if the user has not changed them, such as the unit of a quantity. */
  storeWithDraft?: readonly (keyof Form & string)[]
  /**
   * Fields that start with the current day or time, such as `{ date: dayText() }`. They are set again when the user
   * comes back to the page and has not begun to type. Stored like `storeWithDraft`.
   */
  todayFields?: () => Partial<Form>
  /**
   * Fields that describe one thing, such as a company; the first one names it. Once the user has changed the name,
   * values that are loaded later no longer fill the other fields.
   */
  linkedFields?: readonly (keyof Form & string)[]
  /**
   * For edits with `fetchLatest`: the values that the user agrees to by submitting, such as price and quantity. If others
   * have changed one of them, the form shows the new value and stops once, even if the user has not touched the field.
   */
  agreedValues?: (form: Form) => AgreedValues<Form>
  fieldUnits?: FieldUnits<Form>
}

/**
 * Makes each form say what to do after a lost answer. Either the user can check whether the submission arrived
 * (`whereToCheck`), or sending it again does no harm (`safeToRepeat`, and all edits with `fetchLatest`). `whereToCheck`
 * comes last, since most forms need it: if a form has none of the three, the compiler asks for the last one.
 */
export type RepeatOptions =
  { fetchLatest: () => Promise<unknown> } | { safeToRepeat: true } | Required<Pick<SubmitGuardOptions, 'whereToCheck'>>

/** Fields that hold a unit, such as `unitId` and `priceUnitId`. */
type UnitField = 'unit' | 'units' | `${string}nitId` | `${string}Unit`

/** Makes `fieldUnits` required for forms with a unit field, such as `unitId`. Pass `{}` if no amount depends on it. */
export type UnitOptions<Form> = [Extract<keyof Form, UnitField>] extends [never]
  ? { fieldUnits?: FieldUnits<Form> }
  : { fieldUnits: FieldUnits<Form> }

export type FormOptions<Form, Answer> = FormOptionsBase<Form, Answer> & RepeatOptions & UnitOptions<Form>

const READING_MS = 700
const TYPING_PAUSE_MS = 1000

/**
 * The base of most forms:
 * - Values are checked before they are sent. The first error is shown at its field.
 * - Nothing is submitted twice by mistake, even after a lost answer.
 * - Typed values stay after a failure. They are stored on the phone, and restored after a reload or an expired
 *   session, but not after a sign-out.
 * - Nobody leaves with unsent changes by mistake.
 */
export function useForm<Form extends object, Answer>(options: FormOptions<Form, Answer>) {
  const { rules, openField, ask, send, fetchLatest, success, leave, savedDraft, draftKey = '', secrets = [] } = options
  const { askToLeave, safeToRepeat = Boolean(fetchLatest) } = options
  const { storeWithDraft = [], todayFields = () => ({}) as Partial<Form> } = options

  let dayValues = todayFields()
  const dayFields = Object.keys(dayValues) as (keyof Form & string)[]
  const fields = createFields({ ...options, storeWithDraft: [...storeWithDraft, ...dayFields] })
  const { form, fillUntouched, mergeLatest, replaceUnit } = fields
  fillUntouched(dayValues)
  // A form that was opened yesterday, and that nobody has begun to fill in, moves on to today.
  onPageReturn(() => {
    // A day that the user has picked stays. `isDirty` is not enough: in a form for several entries in a row, it is
    // false again once an entry was sent, but the picked day stays for the next one.
    const isDayPicked = !deepEqual({ ...form, ...dayValues }, form)
    if (!isDayPicked && !fields.isDirty() && !submitGuard.unconfirmedText()) fillUntouched((dayValues = todayFields()))
  })

  const { errors: checkErrors, check } = useFormCheck(form, rules, openField)
  const errors = computed(() => ({ ...fields.hints.value, ...checkErrors.value }))
  const areControlsReady = useControlChecks()

  // ---- the draft on the phone, and lost answers

  const draft = openFormDraft([draftKey, ...Object.keys(form)])
  const storedDraft = draft.read()
  const submitGuard = createSubmitGuard({ ...options, safeToRepeat }, storedDraft?.attempt)
  // The second argument says whether the form started with a record, which others may have changed since. That is true
  // for most forms with `safeToRepeat`.
  const isRestored = Boolean(
    storedDraft?.fields && fields.restore(storedDraft.fields, safeToRepeat, submitGuard.unconfirmedValues()),
  )

  if (savedDraft && storedDraft?.draftId) savedDraft.id.value = storedDraft.draftId

  function storeOnPhone() {
    if (savedDraft?.isDraftLoading.value) return
    const attempt = submitGuard.toStored(secrets)
    const draftId = savedDraft?.id.value
    if (draftId) draft.store({ draftId, unsaved: savedDraft.unsaved(), attempt })
    else draft.store({ fields: fields.toStored(), attempt })
  }
  // A killed app fires no event, so save after each pause in typing.
  let pause: ReturnType<typeof setTimeout> | undefined
  watch(form, () => {
    clearTimeout(pause)
    pause = setTimeout(storeOnPhone, TYPING_PAUSE_MS)
  })
  let hideSnackbar = () => {}
  function storeOnPhoneNow() {
    clearTimeout(pause)
    storeOnPhone()
    hideSnackbar()
  }
  onPageHide(storeOnPhoneNow)
  let isUnmounted = false
  onScopeDispose(() => {
    storeOnPhoneNow()
    isUnmounted = true
  })

  const page = usePage()
  const isSameSession = markSession()
  // The page may replace the form with a notice, for instance when the product is sold out. If the last submission may
  // have arrived, the user still has to know that.
  onScopeDispose(() => {
    const content = safeToRepeat ? '' : submitGuard.unconfirmedText()
    if (!content || !pageStack().includes(page) || !isSameSession()) return
    void modal({ title: '提示', content, showCancel: false, confirmText: '知道了', queued: true })
  })

  /** Forgets the submitted values, but not that they may have arrived. A draft in the back end stays as it is. */
  function giveUpForm() {
    submitGuard.giveUp()
    savedDraft?.giveUp()
    storeOnPhone()
  }

  function startOver() {
    fields.empty()
    giveUpForm()
  }

  /** For a record that can no longer be edited: shows these values of it, and forgets what was typed. */
  function showRecord(values: Form) {
    isRestoreAnnounced = true
    hideSnackbar()
    fillUntouched(values)
    startOver()
  }

  /**
   * Shows loaded values as they were sent, since the last submission will be repeated like that. They may have changed
   * meanwhile. What the user has typed stays.
   */
  function showAsSent() {
    const typed: string[] = fields.changedIn(storedDraft!.fields!)
    const sent = Object.entries(submitGuard.unconfirmedValues() ?? {}).filter(([field]) => !typed.includes(field))
    Object.assign(form, deepClone(Object.fromEntries(sent)))
  }

  // If earlier values were restored, tells the user so and offers to clear them. After a lost answer, asks instead
  // whether this is still the same submission, unless the form is `safeToRepeat`.
  let isRestoreAnnounced = !isRestored
  onPageShow(async () => {
    if (isRestoreAnnounced) return
    isRestoreAnnounced = true
    const content = safeToRepeat ? '' : submitGuard.unconfirmedText()
    if (!content) return void (hideSnackbar = showSnackbar('已带回上次填写的内容', '清空', startOver))
    const question = { title: '还是上次那一份吗？', content, confirmText: '还是那份', cancelText: '新填一份' }
    const { confirm: isSame } = await modal({ ...question, maskClosable: false, queued: true })
    if (isSame) return showAsSent()
    submitGuard.forget()
    startOver()
  })

  // ---- sending and leaving

  const sending = ref(false)
  /**
   * True from the tap to the answer. Until then the user can't leave: the form might still be sent after they have
   * given it up.
   */
  let isSubmitting = false
  let pendingNavigation: (() => unknown) | undefined

  const submit = withSubmit(ref(false), async () => {
    if (!check() || !areControlsReady()) return
    sending.value = isSubmitting = true
    await deliver().finally(() => (sending.value = isSubmitting = false))
  })

  async function deliver() {
    const isHere = markTopPage()
    if (fetchLatest && !(await isUpToDate(fetchLatest))) return
    sending.value = false // while the user answers questions
    // An edit that still differs from the record gets a new errand. With the errand of a lost attempt, the back end
    // might save nothing and only return its first answer.
    const nextErrand =
      fetchLatest && fields.differsFromRecord() ? createErrand({ sameValues: true }) : await submitGuard.errandFor(form)
    if (!nextErrand || (ask && !(await modal(typeof ask === 'function' ? ask(form) : ask)).confirm)) return
    const errand = reactive(nextErrand)
    sending.value = true

    const values = deepClone(form)
    let answer: Answer
    hideSnackbar()
    // The app may be killed before the answer comes. So the draft is stored as each write goes out, with its
    // idempotency key. That may be a while after `send` begins.
    const unwatch = watch(() => Object.keys(errand.writes), storeOnPhone, { flush: 'sync', immediate: true })
    try {
      answer = await submitGuard.send(errand, values, () => send(form, errand))
    } catch (error) {
      console.warn('[form] 提交失败：', error)
      if (error instanceof TypeError) toast('提交出错了，请稍后重试') // a bug in the app: nothing else shows a message
      if (mayHaveArrived(errand)) fields.markUnanswered()
      return storeOnPhone()
    } finally {
      isSubmitting = false
      unwatch()
    }
    fields.markClean(values)
    if (isUnmounted) storeOnPhone()
    await untilAppShown()
    /**
     * Runs a step that follows the success. If it throws, the errand is kept, so that submitting again creates nothing
     * new.
     */
    async function finish(step: () => unknown) {
      try {
        await step()
      } catch (error) {
        console.error('[form] 提交之后出错：', error)
        submitGuard.resume({ errand, words: values })
        toast(submitGuard.successTextFor('提交已收到'))
      }
    }
    pendingNavigation = leave && (() => finish(() => leave(form, answer, submitGuard.successTextFor)))
    if (success) {
      await finish(() =>
        toastOk(submitGuard.successTextFor(typeof success === 'string' ? success : success(form, answer))),
      )
      // Time to read the message. The form stays locked meanwhile, so that a late second tap does not send it again.
      await new Promise((resolve) => setTimeout(resolve, READING_MS))
    }
    // Removes the draft, now that the user has seen the message. If the form was closed meanwhile, its draft is gone
    // already, and the next form may have stored one.
    if (!isUnmounted) storeOnPhone()
    if (isHere()) await runPendingNavigation()
  }

  async function isUpToDate(fetchFields: () => Promise<Partial<Form>>): Promise<boolean> {
    try {
      if (fields.mergeLatest(await fetchFields(), submitGuard.unconfirmedValues())) return true
      const [changed] = Object.keys(fields.hints.value) as (keyof Form & string)[]
      if (changed) openField?.(changed)
      fields.showHintsAgain()
      toast('内容刚被改过，请核对')
    } catch (error) {
      console.warn('[form] 没有取到现在的内容：', error)
    }
    return false
  }

  /** Runs `leave`, but only once. If another page covered the form meanwhile, `leave` runs when the user comes back. */
  async function runPendingNavigation() {
    const move = pendingNavigation
    pendingNavigation = undefined
    await move?.()
  }
  onPageReturn(runPendingNavigation)

  const confirmLeave = useLeaveGuard({
    isSubmitting: () => isSubmitting,
    isDirty: () => fields.isDirty() || Boolean(savedDraft?.id.value), // `giveUp` has to forget the id, too
    unconfirmedText: submitGuard.unconfirmedText,
    ask: askToLeave,
    giveUp() {
      fields.markClean(form)
      giveUpForm()
    },
  })

  return {
    form,
    errors,
    sending,
    submit,
    check,
    fillUntouched,
    mergeLatest,
    replaceUnit,
    startOver,
    showRecord,
    confirmLeave,
    submitGuard,
    /** Whether the phone has restored what was typed last. */
    isRestored,
    /** Stores the form on the phone at once. Call this when `savedDraft` has changed. */
    storeOnPhone,
  }
}
