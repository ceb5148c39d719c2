import { computed, onScopeDispose, reactive, type Ref, ref, watch } from 'vue'
import { type AttemptOptions, type Attempts, createAttempts } from '@/core/form/submit-guard'
import { createErrand, type Errand } from '@/core/request/errand'
import { useFormCheck } from '@/core/form/form-check'
import { useControls } from '@/core/form/control-checks'
import { openFormDraft } from '@/core/form/form-draft'
import { createFields, type Measures } from '@/core/form/form-fields'
import { useLeaveQuestion } from '@/core/form/leave-guard'
import { copyOf, isAlike } from '@/core/format/deep-equal'
import { markSession } from '@/core/session/session'
import { whileOnTop } from '@/core/page/top-page'
import { withSubmit } from '@/core/form/submit'
import { type DialogOptions, modal, toast, toastOk } from '@/core/ui/feedback'
import type { ValidationRules } from '@/core/form/validators'
import { untilAppShown } from '@/platform/app-lifecycle'
import { showOffer } from '@/platform/snackbar'
import { onPageHide, onPageReturn, onPageShow, pageStack, usePage } from '@/platform/pages'

export interface AnyForm<Form, Answer> extends AttemptOptions {
  /** What stands in the fields at first. */
  start: Form
  rules: ValidationRules<Form>
  /** Opens the step or group in which the field at fault stands. */
  openField?: (field: keyof Form & string) => void
  /** Asked before it is sent. */
  ask?: DialogOptions | ((form: Form) => DialogOptions)
  /** Hands the errand on to what is made by it. Rejects after the user has been told why. */
  send: (form: Form, errand: Errand) => Promise<Answer>
  /** For an edit: the fields as the record has them by now. Those that the user has not changed go out like that. */
  fetchPresent?: () => Promise<Partial<Form>>
  /** Told when it has been sent. Without it `leave` tells. */
  success?: string | ((form: Form, answer: Answer) => string)
  /** Where the user goes then, once he could read it. Without it he stays. What it tells itself passes `receipt`. */
  leave?: (form: Form, answer: Answer, receipt: Attempts['receipt']) => unknown
  /** Asks in words of its own before changes are lost, after `lostText`, and answers whether the user goes. */
  askToLeave?: (lostText: string) => Promise<boolean>
  /** Whose data these are, where the page's address doesn't tell: what was typed is offered there only. */
  owner?: string
  /** Stored with what was typed or sent, and restored with it, such as the id of its draft. */
  along?: Ref<unknown>
  /** Fields with numbers of identity or bank cards, passwords or codes: the phone never keeps them. */
  secrets?: readonly (keyof Form & string)[]
  /** Kept with what was typed, though nobody has typed them: what it is about. */
  alsoKept?: readonly (keyof Form & string)[]
  /** When it happens: today, until the user chooses another day or begins to type. Kept likewise. */
  today?: () => Partial<Form>
  /** Fields about one thing, its name first: once the user has named another one, what is loaded doesn't belong to it. */
  together?: readonly (keyof Form & string)[]
  measures?: Measures<Form>
}

/**
 * A form says where its user can look after a lost answer, or adds nothing when it is sent once more. `seenIn` comes
 * last, since most forms need it: the compiler names what the last type lacks.
 */
export type Traced =
  { fetchPresent: () => Promise<unknown> } | { repeatAddsNothing: true } | Required<Pick<AttemptOptions, 'seenIn'>>

type UnitField = 'unit' | 'units' | `${string}nitId` | `${string}Unit`

/** With a unit among its fields it says what its figures are measured in, or `{}` where none depends on it. */
export type Measured<Form> = [Extract<keyof Form, UnitField>] extends [never]
  ? { measures?: Measures<Form> }
  : { measures: Measures<Form> }

export type FormOptions<Form, Answer> = AnyForm<Form, Answer> & Traced & Measured<Form>

const READING_MS = 700
const TYPING_PAUSE_MS = 1000

/**
 * All that forms have in common. They are checked, and what their user wants is done once; what was typed stays after a
 * failure, and is back after a new sign-in or a reload; nobody leaves with unsaved changes by mistake.
 */
export function useForm<Form extends object, Answer>(options: FormOptions<Form, Answer>) {
  const { rules, openField, ask, send, fetchPresent, success, leave, along, owner = '', secrets = [] } = options
  const { askToLeave, repeatAddsNothing = Boolean(fetchPresent) } = options
  const { alsoKept = [], today = () => ({}) as Partial<Form> } = options

  let days = today()
  const dayFields = Object.keys(days) as (keyof Form & string)[]
  const fields = createFields({ ...options, alsoKept: [...alsoKept, ...dayFields] })
  const { form, fill, follow, replaceUnit } = fields
  fill(days)
  /** Whoever opened the form last night, and begins only now, fills it in for today. */
  onPageReturn(() => {
    const isChosen = !isAlike({ ...form, ...days }, form) // perhaps for the entry before
    if (!isChosen && !fields.hasTyped() && !attempts.lostText()) fill((days = today()))
  })

  const { errors: faults, check } = useFormCheck(form, rules, openField)
  const errors = computed(() => ({ ...fields.hints.value, ...faults.value }))
  const areControlsReady = useControls()

  // ---- what the phone has kept

  const draft = openFormDraft([owner, ...Object.keys(form)])
  const kept = draft.read()
  const attempts = createAttempts({ ...options, repeatAddsNothing }, kept?.attempt)
  // A form that adds nothing when it is sent twice began with a record, if with anything.
  const isBack = Boolean(kept?.fields && fields.bringBack(kept.fields, repeatAddsNothing, attempts.lostWords()))

  if (along && kept?.along) along.value = kept.along

  const keepDraft = () => {
    const words = fields.toKeep()
    const attempt = attempts.toKeep(secrets)
    draft.keep({ fields: words, along: (words || attempt?.words) && along?.value, attempt })
  }
  // A phone that dies says no farewell.
  let pause: ReturnType<typeof setTimeout> | undefined
  watch(form, () => {
    clearTimeout(pause)
    pause = setTimeout(keepDraft, TYPING_PAUSE_MS)
  })
  let hideOffer = () => {}
  function rest() {
    clearTimeout(pause)
    keepDraft()
    hideOffer()
  }
  onPageHide(rest)
  let isGone = false
  onScopeDispose(() => {
    rest()
    isGone = true
  })

  const page = usePage()
  const isSameSession = markSession()
  /** What it was about may be gone, and the page show a notice in its place. */
  onScopeDispose(() => {
    const content = repeatAddsNothing ? '' : attempts.lostText()
    if (!content || !pageStack().includes(page) || !isSameSession()) return
    void modal({ title: '提示', content, showCancel: false, confirmText: '知道了', waits: true })
  })

  function beginAnew() {
    attempts.giveUp()
    fields.empty()
    if (along) along.value = null
    keepDraft()
  }

  /** Whoever finds a form filled in hears why, and can begin anew. */
  let isTold = !isBack
  onPageShow(async () => {
    if (isTold) return
    isTold = true
    const content = repeatAddsNothing ? '' : attempts.lostText()
    if (!content) return void (hideOffer = showOffer('已带回上次填写的内容', '清空', beginAnew))
    const question = { title: '还是上次那一份吗？', content, confirmText: '还是那份', cancelText: '新填一份' }
    const { confirm: isSame } = await modal({ ...question, maskClosable: false, waits: true })
    if (isSame) return attempts.recognise(form)
    attempts.forget()
    beginAnew()
  })

  // ---- the sending

  const sending = ref(false)
  /** From the tap to the answer, so that who gives up is obeyed. */
  let isUnderWay = false
  let goOn: (() => unknown) | undefined

  const submit = withSubmit(ref(false), async () => {
    if (!check() || !areControlsReady()) return
    sending.value = isUnderWay = true
    await deliver().finally(() => (sending.value = isUnderWay = false))
  })

  async function deliver() {
    const isHere = whileOnTop()
    if (fetchPresent && !(await isUpToDate(fetchPresent))) return
    sending.value = false // while he makes up his mind
    // What is set once more is set over what others have set meanwhile, and no repetition. But where all of it stands
    // already, it may only be the answer that was lost.
    const wanted = fetchPresent && fields.hasTyped() ? createErrand(true) : await attempts.errandFor(form)
    if (!wanted || (ask && !(await modal(typeof ask === 'function' ? ask(form) : ask)).confirm)) return
    const errand = reactive(wanted)
    sending.value = true

    const words = copyOf(form)
    let answer: Answer
    hideOffer()
    // The phone may die before the answer comes, and `send` may look before it writes.
    const unwatch = watch(() => Object.keys(errand.writes), keepDraft, { flush: 'sync', immediate: true })
    try {
      answer = await attempts.send(errand, words, () => send(form, errand))
    } catch (error) {
      console.warn('[form] 提交失败：', error)
      if (error instanceof TypeError) toast('提交出错了，请稍后重试') // the app's own fault: nobody else tells it
      return keepDraft()
    } finally {
      isUnderWay = false
      unwatch()
    }
    fields.settle(words)
    if (isGone) keepDraft()
    await untilAppShown()
    /** It is done, whatever goes wrong from here on: sent once more, the same words make nothing besides. */
    async function finish(step: () => unknown) {
      try {
        await step()
      } catch (error) {
        console.error('[form] 提交之后出错：', error)
        attempts.resume({ errand, words })
        toast(attempts.receipt('提交已收到'))
      }
    }
    goOn = leave && (() => finish(() => leave(form, answer, attempts.receipt)))
    if (success) {
      await finish(() => toastOk(attempts.receipt(typeof success === 'string' ? success : success(form, answer))))
      // Locked meanwhile: a tap that was too late for the first answer must not send it once more.
      await new Promise((resolve) => setTimeout(resolve, READING_MS))
    }
    if (!isGone) keepDraft() // by now its user could read that it is done; the next form has a draft of its own
    if (isHere()) await moveOn()
  }

  async function isUpToDate(fetchFields: () => Promise<Partial<Form>>): Promise<boolean> {
    try {
      if (fields.follow(await fetchFields(), attempts.lostWords())) return true
      toast('内容刚被改过，请核对')
    } catch (error) {
      console.warn('[form] 没有取到现在的内容：', error)
    }
    return false
  }

  /** Once: a form that was sent and then covered is left when the user comes back to it. */
  async function moveOn() {
    const move = goOn
    goOn = undefined
    await move?.()
  }
  onPageReturn(moveOn)

  const mayLeave = useLeaveQuestion({
    isUnderWay: () => isUnderWay,
    hasTyped: fields.hasTyped,
    lostText: attempts.lostText,
    ask: askToLeave,
    giveUp() {
      fields.settle(form)
      attempts.giveUp()
      keepDraft()
    },
  })

  return { form, errors, sending, submit, check, fill, follow, replaceUnit, beginAnew, mayLeave, attempts }
}
