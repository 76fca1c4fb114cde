import { saveWxappFormId, wxappBase } from '@/api/app'
import { isAndroidApp, openNotificationSettings } from '@/host/notifications'
import { read, write } from '@/host/storage'

/** Functions that no page calls, so builds leave this file out. */

interface StartOptions {
  scene?: string
  referee_id?: number | string
}

/** Parses the scene of a mini program code, "key:value,key:value". */
export function getSceneData({ scene }: StartOptions): Record<string, string> {
  return scene
    ? Object.fromEntries(decodeURIComponent(scene).split(',').map(pair => pair.split(':')))
    : {}
}

export function saveRefereeId(id: number | string) {
  if (!read('referee_id'))
    write('referee_id', id)
}

export function onStartupScene(options: StartOptions) {
  const referee = options.referee_id ?? getSceneData(options).uid
  if (Number(referee) > 0)
    saveRefereeId(referee)
}

export const getUserId = () => read<number | string>('user_id')
export const validateUserInfo = () => Boolean(read('user_info'))

export function getWxappBase(then?: (wxapp: unknown) => void) {
  wxappBase(({ data }) => {
    write('wxapp', data.wxapp)
    then?.(data.wxapp)
  })
}

export function saveFormId(formId: string) {
  if (formId !== 'the formId is a mock one')
    saveWxappFormId({ formId })
}

export function getProblemAlias() {
  const config = read('produce_config') ?? {}
  return {
    materiel_problem_alias: config.lean_production_goods_materiel_problem_alias || '物料问题',
    design_problem_alias: config.lean_production_single_design_problem_alias || '设计问题',
  }
}

/** Asks Android users to allow notifications, and opens the settings. */
export function noticMsgTool() {
  if (!isAndroidApp())
    return
  uni.showModal({
    title: '通知权限开启提醒',
    content: '您还没有开启通知权限，无法接受到消息通知，请前往设置！',
    showCancel: false,
    confirmText: '去设置',
    success: ({ confirm }) => confirm && openNotificationSettings(),
  })
}
