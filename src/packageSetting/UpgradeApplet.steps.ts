/**
 * Instructions for enterprises with their own mini program: how to publish a new version. Lines that end in ".png" are
 * images.
 */
export const steps: { title: string, lines: string[] }[] = [
  { title: '1 登录官网', lines: ['用浏览器打开小程序平台的管理后台 https://mp.weixin.qq.com，使用微信扫码登录，并选择需要升级的小程序。', 'step1-1.png', 'step1-2.png'] },
  { title: '2 查看版本', lines: ['点击左侧的版本管理，查看线上版本和开发版本的版本号是否一致，版本号一致无需升级，版本号不一致需要升级。', 'step2-1.png'] },
  {
    title: '3 提交审核',
    lines: [
      '点击右侧的提交审核按钮。',
      'step3-1.png',
      '若出现下方对话框点击确认。',
      'step3-2.png',
      '勾选已阅读并了解平台审核规则，点击下一步。',
      'step3-3.png',
      '点击继续提交。',
      'step3-4.png',
    ],
  },
  {
    title: '4 输入账号密码',
    lines: [
      '提交审核时需要填写测试账号和测试密码，请向您的专属客服获取。',
      'step4-1.png',
      '最后点击提交审核。',
      'step4-2.png',
      '出现该页面表示提交成功。',
      'step4-3.png',
    ],
  },
  {
    title: '5 审核发布',
    lines: [
      '返回到版本管理页面，会出现正在审核的小程序。',
      'step5-1.png',
      '审核通过后，点击发布按钮并扫码，可成功发布小程序。',
      'step5-2.png',
      '发布后线上版本和开发版本的版本号一致。',
      'step5-3.png',
    ],
  },
]
