/** The texts about phone features that need the user's permission. */
export const permissions = {
  camera: {
    name: '相机',
    use: '打开相机',
    why: '当您使用扫一扫、设置资料图片、病历图片/文档等功能，需要访问您的拍摄照片和录制权限，您如果拒绝开启，将无法使用上述功能。',
  },
  bluetooth: {
    name: '蓝牙',
    use: '蓝牙功能',
    why: '当您使用收银打印、就诊详情打印等蓝牙小票打印功能，需要访问您的位置和蓝牙权限，您如果拒绝开启，将无法使用上述功能。',
  },
}

type Permission = keyof typeof permissions

/** The permission's state. "prompt", i.e. the browser asks at the next use, if it isn't reported. */
export async function permissionState(permission: Permission): Promise<PermissionState> {
  try {
    return (await navigator.permissions.query({ name: permission as PermissionName })).state
  } catch {
    return 'prompt'
  }
}

/** Explains why a feature doesn't work after the user refused the permission, once or permanently. */
export function refusedText(permission: Permission, state: PermissionState): string {
  const { name } = permissions[permission]
  return state === 'denied'
    ? `「${name}」权限已被永久拒绝，无法使用相关功能。若需使用相关功能，请前往手机应用设置打开相关权限。`
    : `该功能需要打开「${name}」权限，否则功能无法正常使用。`
}
