import { inject, nextTick, onBeforeUnmount, onUnmounted, provide, ref, watch } from 'vue'
import type { InjectionKey } from 'vue'
import { showFormError } from '@/state/messages'
import type { Values } from '@/utils/extFields'
import { UserError } from '@/utils/userError'
import type { Problem } from '@/utils/validate'
import { sendOnce } from './sending'
import { waitForInput } from './useTextInput'
import { provideScroller, useScrollTarget } from './useScroller'

export interface FormField {
  /** Key of the value in the form's values. A field without a name isn't included. */
  name: () => string | undefined
  /**
   * Omit it for elements without a value, which are only registered so that the form can scroll to them after an error.
   */
  value?: () => unknown
  /** Called when the page sets the value. */
  set?: (value: any) => void
  /** Returns the reason why the form can't be submitted, such as a running or failed upload, or "". */
  getBlockingReason?: () => string
  /** Stores files on the device if they haven't been uploaded yet, so that a draft can contain them. */
  storeFiles?: () => Promise<void>
  /** Returns the field's draft values by name. Default: its submitted value. */
  draft?: () => Values | undefined
}

export interface FormProps {
  /** Initial values of the fields, by name. A field's `value` prop takes precedence. */
  record?: Values
  /** Returns the first validation error. `intent` identifies the tapped button. Not called for drafts. */
  check?: (values: Values, intent?: string) => Problem | undefined
}

interface Form {
  record: () => Values | undefined
  register: (field: FormField, scrollToField?: () => void) => () => void
}

const formKey: InjectionKey<Form> = Symbol('form')

/** Provides a form to the fields inside it. `save` gets their values and the `intent` of the tapped button. */
export function useForm(props: FormProps, save: (values: Values, intent?: string) => unknown) {
  const fields = new Map<FormField, (() => void) | undefined>()
  /** Values set before their fields were mounted. */
  const pendingValues = new Map<string, unknown>()
  const findField = (name: string) => [...fields.keys()].find(field => field.name() === name)

  provideScroller()
  provide(formKey, {
    record: () => props.record,
    register(field, scrollToField) {
      fields.set(field, scrollToField)
      const name = field.name()
      if (name && pendingValues.has(name)) {
        field.set?.(pendingValues.get(name))
        pendingValues.delete(name)
      }
      return () => fields.delete(field)
    },
  })

  function getFieldValue(field: FormField): Values {
    const name = field.name()
    return name && field.value ? { [name]: field.value() } : {}
  }
  const collectValues = (getValues: (field: FormField) => Values): Values => Object.assign({}, ...[...fields.keys()].map(getValues))

  const values = () => collectValues(getFieldValue)

  /** Returns the values for a draft, which can differ from the submitted ones. */
  const draftValues = () => collectValues(field => field.draft?.() ?? getFieldValue(field))

  /** Sets field values, such as defaults or values that depend on another field. */
  function set(changes: Values) {
    for (const [name, value] of Object.entries(changes)) {
      const field = findField(name)
      if (field)
        field.set?.(value)
      else
        pendingValues.set(name, value)
    }
  }

  /** Shows a validation error and scrolls to its field, which the page may only render in the next tick. */
  async function showProblem({ name, msg }: Problem) {
    showFormError(msg)
    await nextTick()
    const field = findField(name)
    if (field)
      fields.get(field)?.()
  }

  /** Whether the form can be submitted. If not, shows the reason to the user. */
  function canSubmit(entered: Values, intent?: string) {
    const reason = [...fields.keys()].map(field => field.getBlockingReason?.()).find(Boolean)
    if (reason) {
      showFormError(reason)
      return false
    }
    const problem = props.check?.(entered, intent)
    if (problem)
      showProblem(problem)
    return !problem
  }

  /** Values of the draft when the form closed. */
  let finalValues: Values | undefined
  /** In WeChat, the user can leave the page while its files are being stored. */
  const closed = new Promise<[]>(resolve => onBeforeUnmount(() => {
    finalValues = draftValues()
    resolve([])
  }))

  /**
   * Stores the files of all fields on the device. Uses `sendOnce` because it blocks back navigation: storing videos
   * takes a while, and the draft only contains those that are stored before the user leaves the page.
   */
  const storeFiles = sendOnce(() => Promise.race([
    closed,
    Promise.all([...fields.keys()].map(field => field.storeFiles?.().catch((reason: Error) => reason))),
  ]), '暂存中...')

  /** Saves a draft without validation, even if some files can't be stored. */
  async function saveDraft(intent?: string) {
    const errors = await storeFiles()
    if (!errors)
      return
    const failure = finalValues ? new UserError('已离开页面，未传完的文件未暂存') : errors.find(Boolean)
    await save(finalValues ?? draftValues(), intent)
    if (failure)
      showFormError(failure.message)
  }

  async function submit(intent?: string, isDraft = false) {
    const inputDone = waitForInput()
    if (inputDone)
      await inputDone
    if (isDraft)
      return saveDraft(intent)
    const entered = values()
    if (canSubmit(entered, intent))
      save(entered, intent)
  }

  /**
   * True for one tick when the form switches to another record. The form then unmounts all fields, so that none keeps a
   * value of the previous record. Stays false if the previous record had no ID, for example when a new record is saved.
   */
  const isSwitchingRecord = ref(false)
  watch(() => props.record?.id, async (id, previousId) => {
    isSwitchingRecord.value = Boolean(previousId)
    await nextTick()
    isSwitchingRecord.value = false
  })

  return { form: { values, draftValues, set, showProblem, submit }, isSwitchingRecord }
}

/**
 * Registers a field with the surrounding form. Except in release builds, throws if a field with a name isn't inside a
 * form, because its value would never be sent.
 */
export function useFormField(field: FormField, scrollToField = useScrollTarget()) {
  const form = inject(formKey, undefined)
  if (!form && field.name() && import.meta.env.MODE !== 'production') {
    throw new Error(
      `The field "${field.name()}" isn't inside a form. Place it inside a component that calls useForm, such as EditPage or BizForm.`,
    )
  }
  const unregister = form?.register(field, scrollToField)
  onUnmounted(() => unregister?.())
}

/** Returns a getter for the record of the surrounding form. */
export function useFormRecord() {
  const form = inject(formKey, undefined)
  return () => form?.record()
}

/** Returns a getter for the value that a field gets from its `value` prop or, by name, from the form's record. */
export function useBoundValue<V>(props: { readonly name?: string, readonly value?: V }) {
  const record = useFormRecord()
  return () => props.value === undefined && props.name ? record()?.[props.name] as V | undefined : props.value
}
