import { Enums } from '@/enums'
import { normalizePastedNumber } from './number'

export const isMobile = (text: unknown) => /^1[3-9]\d{9}$/.test(String(text))

export const isEmail = (text: unknown) => /^[^\s@]+@[^\s@.]+(?:\.[^\s@.]+)+$/.test(String(text))

/** Whether the text is a mobile or landline number. */
export const checkTelephone = (text: unknown) => isMobile(text) || /^(?:\d{3,4}-)?\d{7,8}$/.test(String(text))

/**
 * Whether the text contains two phone numbers: separated by a space, or with more digits than a single number can have.
 */
const hasTwoPhones = (text: string) => /\d{7}\s+\d{7}|(?:\d\D*){16}/.test(text)

/**
 * Converts a phone number to the format of requests. Removes the country code and dashes from Chinese mobile numbers,
 * and replaces the "+" of foreign numbers with "00". A text with two numbers is returned unchanged.
 */
export function cleanPhone(phone: string | number) {
  const text = String(phone)
  return hasTwoPhones(text)
    ? text
    : normalizePastedNumber(text)
        .replace(/^(?:(?:\+|00)?86-?)?(1\d\d)-?(\d{4})-?(\d{4})$/, '$1$2$3')
        .replace(/^\+[\d\-()/.]+$/, number => `00${number.replace(/\D/g, '')}`)
}

/** Like `cleanPhone`, for fields that only allow digits, such as the mobile number of an account. */
export const cleanDigits = (text: string) => cleanPhone(normalizePastedNumber(text).replace(/[-+]/g, ''))

interface ValueRules {
  required?: boolean
  number?: boolean
  min?: number
  max?: number
  maxlength?: number
  /** Requires a mobile number. */
  tel?: boolean
  email?: boolean
}

export interface FormRule {
  name: string
  label: string
  /** Code from `FIELD_TYPE`. */
  type?: string
  /** 1 requires a value. Ignored if `rules.required` is set. */
  must_fill?: number
  /** The user selects the value instead of typing it. Changes the error message. */
  isSelect?: boolean
  rules?: ValueRules
  messages?: Partial<Record<keyof ValueRules, string>>
}

/** An error in a form. `name` is the name of the field. */
export interface Problem {
  name: string
  msg: string
}

const { FIELD_TYPE } = Enums

/** Types of extension fields that have no editor in forms, so they are never submitted. */
export const typesWithoutEditor: unknown[] = [FIELD_TYPE.LOCATION.v, FIELD_TYPE.BANNER.v, FIELD_TYPE.ASSOCIATION_ATTR.v]

/**
 * Types that aren't required in forms, because the user can't fill them in. Pages that calculate formulas check the
 * results themselves.
 */
export const uncheckedTypes: unknown[] = [...typesWithoutEditor, FIELD_TYPE.FORMULA.v]

const selectedTypes: unknown[] = [FIELD_TYPE.SELECTOR.v, FIELD_TYPE.MULTI_SELECTOR.v, FIELD_TYPE.DATE.v, FIELD_TYPE.DATETIME.v]
const uploadedTypes: unknown[] = [FIELD_TYPE.FILE.v, FIELD_TYPE.SHOT.v]

/** Whether a value is missing. Spaces and "[]" (a file field without files) count as missing, 0 doesn't. */
export const isEmpty = (value: unknown) => ['', '[]'].includes(String(value ?? '').trim())

const isNumber = (value: unknown) => typeof value === 'number' ? Number.isFinite(value) : /^-?(?:\d+|\d*\.\d+)$/.test(String(value))

const validators: Record<keyof ValueRules, (value: unknown, limit: any) => boolean> = {
  // `getFirstError` has already handled empty values.
  required: () => true,
  number: isNumber,
  min: (value, limit) => Number(value) >= limit,
  max: (value, limit) => Number(value) <= limit,
  maxlength: (value, limit) => String(value).length <= limit,
  tel: isMobile,
  email: isEmail,
}

/** Returns the rules for the type of an extension field. They replace the field's own rules. */
function getTypeRules({ type, label }: FormRule, multiMax: number): Pick<FormRule, 'rules' | 'messages'> | undefined {
  const maxLengthRule = (maxlength: number) => ({
    rules: { maxlength },
    messages: { maxlength: `${label}最多可以输入 ${maxlength} 个字符` },
  })
  switch (type) {
    case FIELD_TYPE.TEXT_IPT.v:
      return maxLengthRule(255)
    case FIELD_TYPE.MULTI_TEXT_IPT.v:
      return maxLengthRule(multiMax)
    case FIELD_TYPE.MOBILE.v:
      return { rules: { tel: true }, messages: { tel: `${label}请填写正确的手机号` } }
    case FIELD_TYPE.EMAIL.v:
      return { rules: { email: true }, messages: { email: `${label}请输入有效的电子邮件地址` } }
    case FIELD_TYPE.NUM_IPT.v:
      return {
        rules: { number: true, max: 10000000000 },
        messages: { number: `${label}请输入有效的数字`, max: `${label}最大值不能超过10000000000` },
      }
  }
}

function getRequiredMessage({ type, label, isSelect, messages }: FormRule) {
  if (selectedTypes.includes(type))
    return `请选择${label}`
  if (uploadedTypes.includes(type))
    return `请上传${label}`
  if (type === FIELD_TYPE.LOCATION.v)
    return '请点击获取位置信息'
  return messages?.required ?? (isSelect ? `请选择${label}` : `请填写${label}`)
}

/** Whether the form omits the value of a link, because the linked record was deleted. The backend then keeps the link. */
export function isLinkKept({ type, name }: Pick<FormRule, 'type' | 'name'>, values: Record<string, unknown>) {
  return type === FIELD_TYPE.ASSOCIATION_OBJECT.v && name in values && values[name] === undefined
}

/** Returns the error message of the first rule that the value violates. */
function getFirstError(rule: FormRule, value: unknown) {
  const { rules = {}, messages = {} } = rule
  if (isEmpty(value))
    return rules.required ?? rule.must_fill === Enums.BOOL.YES.v ? getRequiredMessage(rule) : undefined
  const violatedRule = (Object.keys(rules) as (keyof ValueRules)[])
    .find(name => rules[name] !== false && !validators[name](value, rules[name]))
  return violatedRule && (messages[violatedRule] ?? `${rule.label}填写有误`)
}

/**
 * Creates a validator for the fields of a page and the extension fields. If two fields have the same name, the last one
 * counts. `errorList` contains at most one error per field, in order. `multiMax` is the maximum length of
 * multi-line texts.
 */
export function initValidate(fields: FormRule[], extFields: FormRule[] = [], multiMax = 300) {
  const checkedFields = extFields.filter(({ type }) => !uncheckedTypes.includes(type))
  const rules = new Map([...fields, ...checkedFields].map(rule => [rule.name, { ...rule, ...getTypeRules(rule, multiMax) }]))
  const validator = {
    errorList: [] as Problem[],
    checkForm(values: Record<string, unknown>) {
      validator.errorList = [...rules.values()].flatMap((rule) => {
        const msg = isLinkKept(rule, values) ? undefined : getFirstError(rule, values[rule.name])
        return msg === undefined ? [] : [{ name: rule.name, msg }]
      })
      return !validator.errorList.length
    },
  }
  return validator
}

/** Validates the values like `initValidate`, and returns the first error. */
export function getFirstProblem(values: Record<string, unknown>, ...fields: Parameters<typeof initValidate>): Problem | undefined {
  const validator = initValidate(...fields)
  validator.checkForm(values)
  return validator.errorList[0]
}
