/** The shell's own texts. All others stand in the views that show them. */
export const AppLocalizations = {
  home: '禾苗册',
  square: '广场',
  friends: '亲友',
  chat: '聊聊',
  mine: '我的',
  network_unreachable: '网络不可用',
  retry: '点击重试',
  refreshResult: '为你更新%s条内容',
  refreshFail: '当前网络不佳，请稍后重试',
  refreshNone: '暂无内容更新',
  security_setting: '安全设置',
  exit_login: '退出登录',
} as const;
